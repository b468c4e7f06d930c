/*
 * Finds configured pictures by number and puts them into sprites and icon nodes. The numbered
 * functions build a path from a key or from a format in PathFormat, and the others load, scale or
 * tint pictures. In replacePicture and showNumberedPicture, a picture that can't be loaded leaves
 * the sprite as it was.
 */
#include "Classes/UI/GameControls/icon_picture.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/config.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

void fitIntoIcon(const pane::Node& icon, pane::Node& child, pane::Vec2 inset) {
    const pane::Size room = icon.contentSize(), size = child.contentSize();
    // With an icon 80 wide, an inset of 5 and a child 140 wide, the scale is (80 - 10) / 140 =
    // 0.5. An inset of 0 keeps the child's scale in that direction.
    if (inset.x > 0 && size.width > 0) child.setScaleX((room.width - 2 * inset.x) / size.width);
    if (inset.y > 0 && size.height > 0) child.setScaleY((room.height - 2 * inset.y) / size.height);
    child.setAnchor({0.5f, 0.5f});
    child.setPosition({room.width / 2, room.height / 2});
}

pane::Sprite* putIconPicture(pane::Node& icon, int tag, int z, pane::Texture* picture,
                             pane::Vec2 inset) {
    auto* sprite = NodeUtil::getChildByTag<pane::Sprite>(icon, tag);
    if (sprite) {
        sprite->setTexture(picture);
    } else {
        sprite = pane::Sprite::create(picture);
        if (!sprite) return nullptr;
        icon.addChild(sprite, z, tag);
    }
    fitIntoIcon(icon, *sprite, inset);
    return sprite;
}

void replacePicture(pane::Sprite& sprite, const XString& path) {
    // Measured before the texture changes, since contentSize then follows the new picture: 64 high
    // at 0.5 gives 32, and a picture 128 high is scaled to 0.25.
    const float height = sprite.contentSize().height * sprite.scaleY();
    pane::Texture* picture = path.IsEmpty() ? nullptr : pane::TextureStore::shared().load(path);
    if (!picture) return;
    sprite.setTexture(picture);
    sprite.setScale(height / sprite.contentSize().height);
}

void setDimmed(pane::Tinted* picture, bool dimmed) {
    constexpr pane::Rgb kGray{150, 150, 150}, kPlain{255, 255, 255};
    if (picture) picture->setColor(dimmed ? kGray : kPlain);
}

XString numberedConfigText(const char* key, int number) {
    XString path;
    path.Format("%s%d", key, number);
    return GameConfig::shared()->get_ConfigText(path);
}

XString numberedPicture(NumberedPicture kind, int number) {
    const auto& formats = UIXMLMgr::sharedUIXMLMgr()->PathFormat;
    return kind < formats.size() ? PYX::FormatGiven(formats[kind], "%d", number) : XString();
}

void showNumberedPicture(pane::Sprite* sprite, NumberedPicture kind, int number) {
    if (!sprite) return;
    if (auto* picture = pane::TextureStore::shared().load(numberedPicture(kind, number)))
        sprite->setTexture(picture);
}

} // namespace Hollowmere
