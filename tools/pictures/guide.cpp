/*
 * Prints a guide to the pictures as Markdown on standard output: a fixed introduction, then a
 * table made from the list it is given. printGuide goes through the list once and folds neighbours
 * that differ in their final number into one row, which continues decides by comparing what stem
 * leaves of their names. Only neighbours are folded, so the order of the list shapes the table.
 */
#include "tools/pictures/guide.h"

#include <cstdio>
#include <string_view>

// Sizes, colours and names in this text are written by hand and do not follow the pictures; only
// the table does. The blank line at its end separates it from the next heading.
static constexpr const char* introduction = R"(# The picture kit

Written by `make_pictures --guide`; run it again after a change. `make_pictures --samples FOLDER`
paints sample screens from the kit, to judge it by.

Files lie below `ui/image/` in the package, those with a leading slash below its assets. Backgrounds
end in `.jpg`, which is decoded faster, all others in `.png`. "Centre" is the part of a nine-slice
picture that stretches, as x,y,width,height from the top left: the value of `bg9Inset`.
Pictures without a centre are used at their size or scaled as a whole.

"name1..5" stands for the five files name1 to name5.

## Texts

The font is `font/default.ttf`. Sizes at 1280x720: 34 title of a screen, 28 title plate and large
button, 24 text and small button, 20 notes and rows with much in them; nothing below 18.

| Text | Colour |
|---|---|
| on dark panels | 238,225,195 |
| notes on dark panels | 159,192,200 |
| titles, amounts, what is chosen | 255,231,173 |
| on gold buttons and chosen tabs | 58,32,14 |
| on jade buttons | 240,250,240 |
| on disabled buttons | 200,206,210 |
| on paper | 62,42,28 |
| good, gained | 134,224,160 |
| bad, too little | 255,122,92 |

## A dialog

`panel/window`, on its upper edge in the middle `panel/title`, at its top right corner
`button/close`. Contents keep 36 px from the window's edge; lists and details lie on `panel/inner`,
long texts on `panel/paper`. One gold button at most, the others are jade; buttons stand 24 px above
the lower edge.

## A place

A full-screen dialog is a place: a view from edge to edge, and on it what the player works with.
`place.png` of the samples shows all of this together.

- The view is dark and calm in the middle. `place/night` suits souls, stars and wishes, `place/hall`
  guilds, meals and merchants, `place/court` fights and training, `place/desk` letters, tasks and
  lists. A feature that has a place of its own paints it: `places.cpp` has the brushes.
- Its name stands on `place/signboard` at the middle of the upper edge; `place/garland` hangs behind
  it when there is something to celebrate.
- Lists and details lie on `place/veil`, rows of people and goods on `place/board`, things on
  `place/shelf`, long texts on `place/scroll`. `place/frame` holds a picture.
- Kinds are chosen with `place/tab` at the left side of the veil, pages of one thing with the tabs of
  `common/control`.
- The one action that the place is there for is `place/great_red`, in quiet places `great_jade`; all
  others are the gold and jade buttons.
- Marks: `place/stamp_taken` and `stamp_done`, `place/medal1` to 3, `place/face` around heads. Free
  corners take a banner, not a row more.

## Backgrounds

They are 1280x960 so that they fill a 4:3 screen, too; centred on 1280x720 nothing important is cut
off. What moves on the login screen are sprites of their own with an `action`, for example

- `login/boat`: `repeatforever(sequence(moveby(40,260,0),moveby(40,-260,0)))`
- `login/lantern`: `repeatforever(sequence(moveby(3,0,10),moveby(3,0,-10)))`
- `login/petal1` to 3, from above the screen:
  `repeatforever(sequence(spawn(moveby(11,-500,-900),rotateby(11,540)),moveby(0,500,900)))`
- `login/cloud`: `repeatforever(sequence(moveby(50,300,0),moveby(50,-300,0)))`

)";

/** The name without the number at its end. */
static std::string_view stem(const Picture& picture) {
    // The result points into the picture's own name, so it must not outlive the picture.
    // "login/petal3" gives "login/petal", a name without a final number comes back whole, and one
    // of digits alone gives an empty view, since npos + 1 is 0.
    const std::string_view name = picture.file;
    return name.substr(0, name.find_last_not_of("0123456789") + 1);
}

/** Whether both are members of one numbered row. */
static bool continues(const Picture& first, const Picture& next) {
    // The first test asks for a number at the end, so equal names without one stay in rows of
    // their own. Centre and purpose are not compared: the row shows those of its first picture.
    return stem(first) != first.file && stem(first) == stem(next) && first.width == next.width &&
           first.height == next.height;
}

void printGuide(const Pictures& pictures) {
    // fputs adds no line break of its own, unlike puts below, which ends the table's head.
    std::fputs(introduction, stdout);
    std::puts("## Files\n\n| File | Size | Centre | For |\n|---|---|---|---|");
    for (size_t first = 0, next = 0; first < pictures.size(); first = next) {
        const Picture& picture = pictures[first];
        // Starting one further on makes sure that the loop advances even when nothing is folded.
        // An empty list leaves just the head of the table.
        next = first + 1;
        while (next < pictures.size() && continues(picture, pictures[next])) ++next;
        std::printf("| %s", picture.file.c_str());
        // Skips the shared stem, so that only the last number follows the dots, as in
        // "login/petal1..3". The name is taken from the string itself because printf needs its
        // closing zero, which a view does not promise.
        if (next > first + 1)
            std::printf("..%s", pictures[next - 1].file.c_str() + stem(picture).size());
        std::printf(" | %dx%d | ", picture.width, picture.height);
        const auto& [x, y, width, height] = picture.centre;
        // A width of 0 means that there is no centre, and the cell stays empty.
        if (width > 0) std::printf("%d,%d,%d,%d", x, y, width, height);
        std::printf(" | %s |\n", picture.purpose.c_str());
    }
}
