#pragma once

namespace Hollowmere {

/** A dialog that plays a show before its result can be seen, such as turning reels. Meanwhile the
 *  main screen does not tell what the hero has gained. */
class ResultShow {
public:
    virtual bool isPlaying() const = 0;

protected:
    ~ResultShow() = default;
};

} // namespace Hollowmere
