/*
 * Derives a guild's crest from its name alone, so that no picture has to be stored or sent for it.
 */
#include "Classes/UI/GameControls/crest.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "engine/sprite.h"
#include "framework/utf8.h"

#include <numeric>

namespace Hollowmere {

void showCrest(pane::Sprite* crest, const char* guild, bool present) {
    if (!crest || !guild) return;
    constexpr unsigned kColours = 5;
    const std::string_view name = guild;
    // Adds up the bytes of the name: "AB" gives 65 + 66 = 131, and 131 % 5 = 1 chooses crest1.png.
    // The cast keeps bytes above 127 positive where char is signed, so the sum is the same on all
    // platforms.
    const unsigned sum = std::accumulate(name.begin(), name.end(), 0u,
                                         [](unsigned so, char next) { return so + uint8_t(next); });
    const std::string path = "ui/image/guild/crest" + std::to_string(sum % kColours) + ".png";
    if (pane::Texture* cloth = pane::TextureStore::shared().load(path.c_str()))
        crest->setTexture(cloth);
    const std::string sign(name.substr(0, size_t(PYX::Utf8Step(name))));
    SetText(dynamic_cast<CTTFLabel*>(crest->childByTag(1)), sign.c_str());
    setDimmed(crest, !present);
}

} // namespace Hollowmere
