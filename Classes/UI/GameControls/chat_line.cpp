#include "Classes/UI/GameControls/chat_line.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/world.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"
#include "framework/translation.h"

#include <cmath>

namespace Hollowmere {

using pyx_singlebyte::XString;

const char* ChatChannelName(int type) {
    switch (type) {
    case 0:
        return TR("【世界】");
    case 1:
        return TR("【私聊】");
    case 2:
        return TR("【鬼盟】");
    default:
        return TR("【系统】");
    }
}

namespace {

constexpr float kBadgeWidth = 44;

/** Room for the badge: texts know only whole spaces. */
std::string spaces(const ChatFont& font) {
    const float one = pane::measureText(" ", font.name, font.size).width;
    return std::string(one > 0 ? size_t(kBadgeWidth / one) + 1 : 0, ' ');
}

} // namespace

MsgUnitCtl::MsgUnitCtl() {
    setTouchFlags(0x60000E01);
}

std::vector<MsgUnitCtl*> MsgUnitCtl::cut(const ChatText& said, const ChatFont& font) {
    constexpr float kMargin = 4;
    const unsigned vip = GameWorld::shared()->get_HidesVip() ? 0 : said.vip;
    const std::string whole =
        said.channel.c_str() + (vip ? spaces(font) : std::string()) + said.text.c_str();
    std::vector<MsgUnitCtl*> lines;
    for (std::string_view rest = whole; !rest.empty();) {
        const pane::FittedLine fits = pane::fitLine(rest, font.width, font.name, font.size);
        const bool first = lines.empty();
        const std::string text(rest.substr(0, size_t(fits.bytes)));
        rest.remove_prefix(size_t(fits.bytes));
        auto* line = pane::pooled<MsgUnitCtl>(
            text.c_str(), font.name.c_str(), font.size,
            pane::Size{first ? font.width : fits.size.width + kMargin, fits.size.height + kMargin},
            pane::HAlign::Left, pane::VAlign::Center);
        if (!line) break;
        line->setColor(said.color);
        if (first) line->owner_ = said.speaker;
        if (first && vip)
            line->addBadge(vip,
                           pane::measureText(said.channel.c_str(), font.name, font.size).width);
        lines.push_back(line);
    }
    return lines;
}

void MsgUnitCtl::addBadge(unsigned vip, float x) {
    constexpr int kBadge = 100;
    const CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    const XString picture = display ? display->getVipPicture(int(vip)) : XString();
    pane::Texture* texture =
        picture.IsEmpty() ? nullptr : pane::TextureStore::shared().load(picture);
    pane::Sprite* badge = texture ? pane::Sprite::create(texture) : nullptr;
    if (!badge) return;
    const pane::Size size = badge->contentSize();
    badge->setScale(kBadgeWidth / size.width);
    badge->setAnchor({0, 0.5f});
    badge->setPosition({x, contentSize().height / 2});
    addChild(badge, 1, kBadge);
}

unsigned MsgUnitCtl::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    if (event == kTouchClick && !owner_.IsEmpty()) listener_(this);
    return event & touchFlags();
}

} // namespace Hollowmere
