#pragma once

namespace pane {
class Sprite;
}

namespace Hollowmere {

/** Shows the sign of a guild: the first character of its name, on a colour that is always the same
 *  for that name. The sprite comes from the template `guild_crest`. */
void showCrest(pane::Sprite* crest, const char* guild, bool present = true);

} // namespace Hollowmere
