/*
 * Loads small scenes from text and checks what becomes of them: layers that follow the camera,
 * pictures that are hit or missed by their transparency, swaying, figures with actions, effects
 * and particles. MapTest::read writes the text to a.scene, loads it into the attached map and
 * waits for the pictures; shapeOn then fetches the shape to look at. FigureTest starts with one
 * figure already placed. Expected positions and times follow from the pictures and durations that
 * MapStage writes.
 */
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/particle_shape.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/shape_function.h"
#include "engine/clock.h"
#include "tests/Classes/map/map_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Vec2;
using testing::HasSubstr;

namespace {

std::string shape(uint64_t kind, const std::string& attributes) {
    return "<Shape ClassID='" + std::to_string(kind) + "' " + attributes + "/>";
}

class MapTest : public MapStage {
protected:
    MapTest() { map->AttachScene(screen); }
    // Runs before the destructor of MapStage, so the map leaves the screen before that is
    // replaced.
    ~MapTest() override { map->DetachScene(); }

    // Overwrites the same file each time. The result tells only whether the scene could be read;
    // files that it names may be missing all the same.
    bool read(const std::string& text) {
        folder.write("a.scene", text);
        const bool read = map->LoadScene("a.scene");
        surface.untilLoaded();
        return read;
    }
    // Null if the layer has fewer shapes or the one at this place is of another kind, so a wrong
    // order shows up as well.
    template <class Kind>
    Kind* shapeOn(int layer, size_t place = 0) {
        const auto& shapes = map->get_Layer(layer)->get_Shapes();
        return place < shapes.size() ? dynamic_cast<Kind*>(shapes[place].get()) : nullptr;
    }
    std::string logged() { return testing::PrintToString(log()); }

    REF<Scene> map{new Scene};
};

TEST_F(MapTest, ReadsAndWritesItsFile) {
    // Layers 8 and -1 do not exist and are passed over. Of the five shapes for layer 5, the one of
    // class 1 and the one with Flags 256 are dropped, and the second element for layer 5 adds to
    // the first. That leaves picture, populace and figure, in this order.
    ASSERT_TRUE(read(
        "<map Size='1600, 900' BornLocation='10;20' Classify='3' DependMission='4;5;' "
        "Music='a.wav'>"
        "<Layer Index='8' Flags='1'/><Layer Index='-1'/><Layer Index='7'/>"
        "<Layer Index='4' Flags='1' Scale='2' Distance='100'>"
        "<walktile Width='4' Height='2'>Ag==</walktile></Layer>"
        "<Layer Index='5' Flags='1' Distance='100'>" +
        shape(1, "") + shape(ImageShape::kClassID, "Flags='1' Name='tree' m_strFile='figure.png'") +
        shape(PopulaceShape::kClassID, "Flags='256'") +
        shape(PopulaceShape::kClassID, "Flags='1' BID='7' DependBattle='12;;7'") +
        "</Layer><Layer Index='5' Flags='1' Distance='100'>" +
        shape(ActionShape::kClassID, "Flags='1' m_strFile='figure.act'") + "</Layer></map>"));
    EXPECT_EQ(map->get_SceneSize(), (pane::Size{1600, 900}));
    EXPECT_EQ(map->BattleOrigin, Vec2());
    EXPECT_FALSE(map->get_Layer(7)->get_Visible());
    const Layer& ground = *map->get_Layer(MapLayer_Ground);
    // A tile measures 64 points here: 96 / 64 = 1.5 and 64 / 64 = 1.
    EXPECT_EQ(ground.LayerToTile({96, 64}), (Vec2{1.5f, 1}));
    EXPECT_TRUE(ground.get_WalkTile()->get_Mask(1));
    EXPECT_FALSE(ground.get_WalkTile()->get_Mask(7)) << "the file's mask is too short";
    EXPECT_TRUE(ground.get_Navigate());
    EXPECT_EQ(map->get_Layer(5)->get_Shapes().size(), 3u);
    // The empty entry in '12;;7' counts as 0 and keeps the 7 in third place.
    EXPECT_EQ(shapeOn<PopulaceShape>(5, 1)->DependBattle, (std::array<uint32_t, 3>{12, 0, 7}));
    EXPECT_EQ(map->FindShapeByName(5, "tree"), shapeOn<ImageShape>(5));
    // Shapes without a name are there, but an empty name must not find them. An index beyond the
    // last layer gives null too.
    EXPECT_FALSE(map->FindShapeByName(5, ""));
    EXPECT_FALSE(map->FindShapeByName(8, "tree"));

    XmlParse written;
    written.set_Name("map");
    // The second argument chooses the direction: 0 writes the map into the element, 1 reads it
    // from there. What the twin holds has therefore passed through both.
    ASSERT_TRUE(map->SerializeXml(written, 0));
    const REF<Scene> twin(new Scene);
    twin->AttachScene(screen);
    ASSERT_TRUE(twin->SerializeXml(written, 1));
    EXPECT_EQ(twin->DependMission, (std::vector<uint32_t>{4, 5}));
    EXPECT_EQ(twin->get_Layer(5)->get_Shapes().size(), 3u);
    EXPECT_TRUE(twin->get_Layer(MapLayer_Ground)->get_WalkTile()->get_Mask(1));
    twin->DetachScene();
}

TEST_F(MapTest, OpensIncompleteFiles) {
    EXPECT_FALSE(read("<map><Layer Index='4'"));
    EXPECT_THAT(logged(), HasSubstr("Scene::LoadScene(a.scene) failed to serialize xml file"));
    EXPECT_FALSE(map->get_Host());
    // The failed load has taken the map from its host, so it must be attached again before the
    // next one.
    map->AttachScene(screen);
    // None of these values may stop the load. The walk mask would have 4000000000 x 7 tiles, more
    // than 32 bits can count.
    ASSERT_TRUE(read("<map Size='nan;1e30'><Layer Index='4' Flags='1' Background='no.png'>"
                     "<walktile Width='4000000000' Height='7'/></Layer><Layer Index='5'>" +
                     shape(PopulaceShape::kClassID, "Flags='1' Populace='no'") +
                     shape(ImageShape::kClassID, "Location='nan;-inf' ZBias='2147483647'") +
                     shape(ActionShape::kClassID, "Flags='1' m_strFile='no.act'") +
                     shape(ImageShape::kClassID, "Flags='1' m_strFile='no.tpxml'") +
                     shape(ParticleShape::kClassID, "Flags='1' m_strFile='no.plist'") +
                     "</Layer></map>"));
    // Each missing file has to be named in the log. The last text is the beginning of an id of
    // zeros, which stands for the unreadable Populace.
    for (const char* missing : {"no.png", "no.act", "no.tpxml", "no.plist", "00000000-0000"})
        EXPECT_THAT(logged(), HasSubstr(missing));
    // Leaving and entering again must also work for shapes whose files were never found.
    map->onExit();
    map->onEnter();
    surface.frames(2);
    EXPECT_FALSE(map->HitTest({0, 0}));
}

TEST_F(MapTest, LayersMoveWithTheView) {
    read("<map Size='3000;700'><Layer Index='0' Distance='10000'/><Layer Index='1'/>"
         "<Layer Index='5' Distance='100'/><Layer Index='7' Distance='25'/></map>");
    const REF<Camera> camera(new Camera(map.get()));
    EXPECT_EQ(camera->get_Point(), (Vec2{640, 360}));
    map->set_Camera(camera);
    // The view is 1280 x 720 and the offset its left edge: 1640 - 640 = 1000. At 100 it would be
    // negative and becomes 0; at 2900 it stops at 3000 - 1280 = 1720. The map is lower than the
    // view, so y remains 0.
    for (const auto& [point, offset] : {std::pair(Vec2{100, 500}, Vec2{}),
                                        {Vec2{1640, 0}, Vec2{1000, 0}},
                                        {Vec2{2900, 0}, Vec2{1720, 0}}}) {
        camera->set_Point(point);
        map->update(0);
        EXPECT_EQ(map->get_Offset(), offset);
    }
    // At the last offset, 1720, a layer moves by 1720 x 100 / Distance: 17.2 for 10000, 1720 for
    // 100 and 6880 for 25. Layer 1 has no Distance and stands still.
    for (const auto& [layer, x] : {std::pair(0, -17.2f), {1, 0.f}, {5, -1720.f}, {7, -6880.f}})
        EXPECT_FLOAT_EQ(map->get_Layer(layer)->get_Node()->position().x, x) << layer;
    // Zoomed in, the view may pass the edge by half of what the width gains: 1280 x (1.5 - 1) / 2
    // = 320.
    for (const auto& [zoom, x] : {std::pair(1.f, 0.f), {1.5f, -320.f}}) {
        map->SetOffsetNotCross({-5000, 0}, zoom);
        EXPECT_EQ(map->get_Offset(), (Vec2{x, 0}));
    }
}

TEST_F(MapTest, SizesAndHitsPictures) {
    folder.write("part.pic", "<p><a StartX='0.25' Width='0.5' Height='1' File='figure.png'/></p>");
    // The picture is 80 points wide and stands on its middle, so x = 5 is column 45, which is
    // opaque, and x = 15 is column 55, which is transparent. Scaled by 0.5, x = 2 is column 44 and
    // x = 7 column 54. A frame of idle.tpxml is only 20 wide, so its opaque half lies left of the
    // middle.
    const struct {
        const char* attributes;
        float scaleX;
        Vec2 hit, miss; // relative to the location
    } cases[] = {
        {"m_strFile='figure.png'", 1, {5, 5}, {15, 5}},
        {"m_strFile='figure.png' ConstantScale='2'", 2, {10, 5}, {30, 5}},
        {"m_strFile='figure.png' Size='40;40'", 0.5f, {2, 5}, {7, 5}},
        {"m_strFile='figure.png' MirrorX='true'", -1, {-5, 5}, {-15, 5}},
        {"m_strFile='part.pic'", 1, {5, 5}, {15, 5}},
        {"m_strFile='idle.tpxml'", 1, {-5, 5}, {5, 5}},
    };
    for (const auto& [attributes, scaleX, hit, miss] : cases) {
        SCOPED_TRACE(attributes);
        // Takes away the previous case's picture, so that place 0 holds the one of this case.
        map->get_Layer(5)->Detach();
        read(
            "<map><Layer Index='5' Flags='1' Distance='100'>" +
            shape(ImageShape::kClassID, std::string("Flags='1' Location='600;300' ") + attributes) +
            "</Layer></map>");
        auto* picture = shapeOn<ImageShape>(5);
        ASSERT_TRUE(picture);
        EXPECT_FLOAT_EQ(picture->get_Sprite()->scaleX(), scaleX);
        const Vec2 location = picture->get_Location();
        EXPECT_EQ(picture->HitTest(location + hit), Shape::kOpaque);
        EXPECT_EQ(picture->HitTest(location + miss), Shape::kInBox);
        // The widest picture measures 160 points, so 500 to the side is outside all of them.
        EXPECT_EQ(picture->HitTest(location + Vec2{500, 0}), Shape::kOutside);
    }
}

TEST_F(MapTest, PicturesSway) {
    const std::string picture = "Flags='1' Location='600;300' m_strFile='figure.png' ";
    // The first picture swings to and fro, the second runs from one end to the other and starts
    // again, and the third only fades.
    read("<map><Layer Index='5' Flags='1' Distance='100'>" +
         shape(ImageShape::kClassID, picture + "SwayWay='80;0' SwayTurn='10' SwaySeconds='4'") +
         shape(ImageShape::kClassID,
               picture + "SwayWay='80;0' SwayPhase='0.5' SwaySeconds='4' SwayPasses='True'") +
         shape(ImageShape::kClassID, picture + "SwayFade='1' SwaySeconds='4'") + "</Layer></map>");
    const auto sprite = [this](size_t place) {
        return shapeOn<ImageShape>(5, place)->get_Sprite();
    };
    surface.frames(30); // a quarter of the round
    // A quarter of the round is the far end of the swing: 600 + 80. Three quarters, checked below,
    // are the opposite end, 600 - 80.
    EXPECT_NEAR(sprite(0)->position().x, 680, 3);
    EXPECT_NEAR(sprite(0)->rotation(), 10, 1);
    // Half a round ahead, it is at 0.75 of the way from 520 to 680, which is 640. Later it is at
    // 1.25, thus at 0.25 of a new pass, which is 560.
    EXPECT_NEAR(sprite(1)->position().x, 640, 3);
    EXPECT_NEAR(sprite(2)->opacity(), 0, 5);
    surface.frames(60);
    EXPECT_NEAR(sprite(0)->position().x, 520, 3);
    EXPECT_NEAR(sprite(1)->position().x, 560, 3) << "it begins again at the other end";
    EXPECT_NEAR(sprite(2)->opacity(), 255, 5);
    // Only the sprite sways; the shape's own location remains what the file says.
    EXPECT_EQ(shapeOn<ImageShape>(5)->get_Location(), (Vec2{600, 300}));
}

class FigureTest : public MapTest {
protected:
    FigureTest() {
        // The empty layer 4 is the ground that takes the figure's shadow.
        read("<map><Layer Index='4' Flags='1' Distance='100'/><Layer Index='5' Flags='1' "
             "Distance='100'>" +
             shape(ActionShape::kClassID, "Flags='1' Location='600;300' m_strFile='figure.act'") +
             "</Layer></map>");
        figure = shapeOn<ActionShape>(5);
    }
    const char* action() { return figure->get_ActName(); }
    bool showsOther() { return figure->get_Sprite()->texture() == texture("other.png"); }
    static pane::Texture* texture(const char* name) {
        return pane::TextureStore::shared().find(name);
    }

    ActionShape* figure;
};

TEST_F(FigureTest, PlaysOneActionAtATime) {
    EXPECT_STREQ(action(), "待机");
    EXPECT_FALSE(figure->set_ActName("", true, true));
    EXPECT_FALSE(figure->set_ActName("飞", true, true));
    // An action that cannot be shown is refused, and the current one goes on.
    EXPECT_FALSE(figure->set_ActName("死亡", false, false)) << "without a picture";
    EXPECT_STREQ(action(), "待机");

    EXPECT_TRUE(figure->set_ActName("挨打", false, false));
    // The blow taken lasts 200 milliseconds and ten frames take a third of a second, so the figure
    // is idle again.
    surface.frames(10);
    EXPECT_STREQ(action(), "待机");
    EXPECT_TRUE(figure->set_ActName("普攻", false, false));
    EXPECT_TRUE(showsOther());
    // The strike is still running and does not give way to this request.
    EXPECT_FALSE(figure->set_ActName("挨打", false, true));
    EXPECT_STREQ(action(), "普攻");
    // 33 frames are 1.1 seconds, just more than the strike's 1000 milliseconds.
    surface.frames(33);
    EXPECT_STREQ(action(), "待机");
    figure->set_BattleStance(true);
    figure->set_ActName("跑", true, true);
    // The Hitpoint lies at half of the height of 40.
    EXPECT_FLOAT_EQ(figure->GetHitY(), 20);
}

TEST_F(FigureTest, ShowsTheLastRequestedAction) {
    figure->set_ActName("普攻", true, true);
    figure->set_ActName("跑", true, true);
    surface.untilLoaded();
    EXPECT_STREQ(action(), "跑");
    EXPECT_FALSE(showsOther());

    // Without the texture in the store, the strike must load it first. It is limited to 50
    // milliseconds and the clock moves on by 100, so it is over before its picture arrives and
    // must not appear any more.
    pane::TextureStore::shared().remove("other.png");
    figure->set_ActName("普攻", false, true, 50);
    pane::Clock::advance(0.1);
    surface.untilLoaded();
    EXPECT_FALSE(showsOther()) << "the blow is over";
    EXPECT_STREQ(action(), "跑");
}

TEST_F(FigureTest, KeepsItsStateWhileTheMapIsCovered) {
    figure->SetFlip(true);
    figure->SetGray(true);
    figure->set_ActName("跑", true, true);
    figure->SetShadow(map.get());
    const pane::Sheet* ground = map->get_Layer(MapLayer_Ground)->get_Node();
    EXPECT_EQ(ground->children().size(), 2u) << "the walk mask and the shadow";
    // Leaving drops the sprite, so action, flip and colour have to come from the shape when the
    // map is entered again.
    map->onExit();
    EXPECT_FALSE(figure->get_Sprite());
    map->onEnter();
    surface.untilLoaded();
    EXPECT_STREQ(action(), "跑");
    EXPECT_EQ(figure->get_Sprite()->scaleX(), -1);
    EXPECT_EQ(figure->get_Sprite()->color(), (pane::Rgb{0, 0, 0}));
    EXPECT_EQ(figure->HitTest({605, 305}), Shape::kOpaque)
        << "flipped, so the left side is transparent";
    EXPECT_EQ(figure->HitTest({595, 305}), Shape::kInBox);

    const REF<Shape> twin = figure->Clone();
    // The new owner takes in the twin's node, while the figure remains the only shape in the list
    // of layer 5. The twin starts idle and does not take over the running action.
    twin->SetOwner(map->get_Layer(MapLayer_Plants));
    EXPECT_EQ(map->get_Layer(5)->get_Shapes().size(), 1u);
    EXPECT_EQ(twin->get_Node()->parent(), map->get_Layer(MapLayer_Plants)->get_Node());
    EXPECT_STREQ(static_cast<ActionShape*>(twin.get())->get_ActName(), "待机");

    // The shadow goes together with the figure, which leaves the walk mask alone on the ground.
    // figure is a bare pointer and is not used after this.
    map->get_Layer(5)->RemoveShape(figure);
    EXPECT_EQ(ground->children().size(), 1u);
}

TEST_F(MapTest, PlaysEffectsOnce) {
    // Loaded beforehand, so that the effect's time does not depend on loading.
    pane::TextureStore::shared().load("figure.png");
    ShapeFunction::AddDelayRemoveShape(screen, "idle.tpxml", {100, 100}, 0, 2, true);
    ShapeFunction::AddDelayRemoveShape(nullptr, "idle.tpxml", {}, 0, 1, false);
    // The map's layers are children of the same screen and are subtracted.
    const auto effects = [&] { return screen->children().size() - MapLayer_Count; };
    ASSERT_EQ(effects(), 1u);
    EXPECT_EQ(screen->children().back()->scaleX(), -2);
    // Seven frames of 0.05 are 0.35 seconds, less than the 0.4 of idle.tpxml; two more make 0.45,
    // and the effect is gone.
    surface.frames(7, 0.05);
    EXPECT_EQ(effects(), 1u);
    surface.frames(2, 0.05);
    EXPECT_EQ(effects(), 0u);
    // A plain picture has no duration to play and disappears at once.
    ShapeFunction::AddDelayRemoveShape(screen, "figure.png", {100, 100}, 0, 1, false);
    surface.frames(2);
    EXPECT_EQ(effects(), 0u);

    EXPECT_FALSE(ShapeFunction::CreateFromTpxml("missing.tpxml"));
    pane::Sprite* loop = ShapeFunction::CreateFromTpxml("idle.tpxml");
    ASSERT_TRUE(loop);
    EXPECT_EQ(loop->contentSize(), (pane::Size{20, 40}));
}

TEST_F(MapTest, ShowsParticlesAfterTheirPictureIsLoaded) {
    // The picture's name is relative to the folder of the plist, so ../figure.png leads from fx
    // back to the test's folder.
    folder.write("fx/a.plist", "<plist><dict><key>textureFileName</key><string>../figure.png"
                               "</string><key>startSize</key><real>10</real></dict></plist>");
    read("<map><Layer Index='6' Flags='1' Distance='100'>" +
         shape(ParticleShape::kClassID,
               "Flags='1' AnchorPoint='0.5;0.5' Scale='2' m_strFile='fx/a.plist'") +
         "</Layer></map>");
    auto* smoke = shapeOn<ParticleShape>(6);
    ASSERT_TRUE(smoke && smoke->get_Node());
    // The box is 64 points square, and the anchor at 0.5 puts its corner 32 to the left and 32
    // below.
    EXPECT_EQ(smoke->get_BoundBox(), pane::Rect(-32, -32, 64, 64));
    map->onExit();
    EXPECT_FALSE(smoke->get_Node());
    map->onEnter();
    EXPECT_TRUE(smoke->get_Node());
}

TEST_F(MapTest, LoadsTheResourcesOfAFileInAdvance) {
    // The list mixes both kinds of line ends and has empty lines, which must not count as names.
    folder.write("b.scene", "<map><Refs>\nfigure.png\r\n\nidle.tpxml\n</Refs></map>");
    folder.write("c.scene", "<map/>");
    EXPECT_TRUE(Scene::PrepareLoadScene("b.scene"));
    surface.untilLoaded();
    EXPECT_TRUE(pane::TextureStore::shared().find("figure.png"));
    EXPECT_FALSE(Scene::PrepareLoadScene("c.scene"));
    EXPECT_FALSE(Scene::PrepareLoadScene("missing.scene"));
    // This path and the full one below both name b.scene by a form that is refused, although its
    // bare name was accepted above.
    EXPECT_FALSE(Scene::PrepareLoadScene("scene/../b.scene"));
    EXPECT_FALSE(map->LoadScene((folder / "b.scene").c_str()));
}

TEST_F(MapTest, DrawsTheWalkMaskForDevelopers) {
    read("<map><Layer Index='4' Flags='1' Distance='100'><walktile Width='4' Height='4'>AQA="
         "</walktile></Layer></map>");
    // The mask is a node of its own on the ground layer and is switched on here, because pixelAt
    // looks at what is drawn.
    map->get_Layer(4)->get_WalkTile()->setVisible(true);
    EXPECT_EQ(pixelAt(96, 48), (Pixel{255, 255, 0}));
    EXPECT_EQ(pixelAt(16, 16), (Pixel{0, 0, 255}));
    EXPECT_EQ(pixelAt(48, 48), (Pixel{0, 0, 0}));
}

} // namespace
