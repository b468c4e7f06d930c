#pragma once

#include "engine/node.h"
#include "engine/texture.h"
#include "engine/tinted.h"

namespace pane {

/** A picture whose corners keep their size while edges and centre stretch with the content size.
 *  Without a picture it draws nothing. */
class NinePatch : public Node, public TintedBase {
public:
    NinePatch();
    static NinePatch* create();
    /** An empty `part` means the whole picture, an empty centre its middle third. Both are measured
     *  from the top left corner. */
    static NinePatch* create(const char* path, const Rect& part = {}, const Rect& center = {});
    virtual bool init() { return true; }
    virtual bool init(const char* path, const Rect& part, const Rect& center);
    virtual bool init(Texture* texture, const Rect& part, const Rect& center);

    Texture* texture() const { return texture_; }
    const Rect& part() const { return part_; }
    const Rect& center() const { return center_; } // relative to the part
    virtual bool getShowCenter() const { return showCenter_; }
    virtual void setShowCenter(bool shows) { showCenter_ = shows; }
    void draw() override;

private:
    void drawPieces() const;

    Own<Texture> texture_;
    Rect part_, center_;
    bool showCenter_ = true;
};

} // namespace pane
