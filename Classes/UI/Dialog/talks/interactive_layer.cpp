#include "Classes/UI/Dialog/talks/interactive_layer.h"

#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/pressed_item.h"
#include "engine/text_layout.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

enum Tag {
    kPortraitFrame = 1000,
    kPainting,
    kClose = 9203,
    kTalker = 9204,
    kContent = 9205,
    kWages = 9206,
    kGoesOn = 9207,
    kFirstCommand = 9211, // each command has three tags
};

/** The pictures of the functions, by name. Loaded on first use. */
const XmlParse* icons() {
    static XmlParse document;
    static const bool loaded = LoadXmlFromFile(document, "ui/config/icon.xml", true, true);
    return loaded ? &document : nullptr;
}

} // namespace

const LayoutNeeds InteractiveLayer::kNeeds =
    NeedsOf<InteractiveLayer>("ui/config/ui_config_interactive.xml")
        .part(kPortraitFrame, &InteractiveLayer::frame_)
        .part(kPainting, &InteractiveLayer::painting_)
        .part(kTalker, &InteractiveLayer::talker_)
        .part(kContent, &InteractiveLayer::content_)
        .part(kWages, &InteractiveLayer::wages_)
        .part(kGoesOn, &InteractiveLayer::arrow_)
        .part(kFirstCommand, &InteractiveLayer::controls_)
        .callback("btnCallback", &InteractiveLayer::btnCallback);

InteractiveLayer* InteractiveLayer::create(pane::Node* parent) {
    if (!icons()) return nullptr;
    auto* dialog = makeFromLayout<InteractiveLayer>(parent);
    if (!dialog) return nullptr;
    dialog->setVisible(false);
    // The dialog itself takes the taps on its words.
    if (dialog->talker_) dialog->talker_->parent()->setTouchFlags(kTouchReachable | kTouchChildren);
    return dialog;
}

void InteractiveLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    subscriptions_.clear();
    const auto hero = leadHero();
    if (!hero || !visible) return;
    subscriptions_.push_back(hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int, int rankId, ValueChangedEvent) {
            if (kind == SingleValue_HeroLevel && rankId == 0) onNews(0);
        }));
    if (const auto& missions = hero->get_Mission())
        subscriptions_.push_back(missions->MissionChanged.subscribe(
            [this](QVMissionSubject*, MissionEvent, unsigned mission, int) { onNews(mission); }));
    if (!tellsMission_) refreshNpcUnit(); // missed changes while hidden
}

/** After a change of a quest, or of the level with 0. The text of a quest stays while the player
 *  reads it, unless the quest itself has changed or is no longer offered. */
void InteractiveLayer::onNews(unsigned mission) {
    const bool stays = tellsMission_ && told_->get_Mission() &&
                       told_->get_Mission()->ID != mission &&
                       told_->CheckInteraction(leadHero()) >= 0;
    if (!stays) refreshNpcUnit();
}

/** The server can't see a talk, but some quests ask for one. */
static void reportTalk(const QVPopulaceUnit& npc) {
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return;
    for (const auto& [mission, talk] : missions->Underway<MissionPurpose_TalkWithNpc>())
        if (talk->NPC == npc.get_Attribute()->Guid) {
            Request::TalkTo(int32_t(npc.get_UnitId()), -1);
            return;
        }
}

void InteractiveLayer::setNpcUnit(const std::shared_ptr<QVPopulaceUnit>& npc) {
    const bool goesOn = visible() && npc == npc_;
    npc_ = npc;
    if (!goesOn && npc && npc->get_Attribute()) {
        tellsMission_ = goesOnSoon_ = false;
        greeting_ = nextGreeting().Translate();
        reportTalk(*npc);
    }
    refreshNpcUnit();
}

/** Whether the hero has come to hear what the character always says. */
static bool isAsked(const _GUID& character) {
    const auto missions = heroSubject<QVMissionSubject>();
    return missions && std::ranges::any_of(missions->get_Missions(), [&](const auto& mission) {
               const auto* talk = dynamic_cast<const MissionPurpose_TalkWithNpc*>(
                   mission->Attribute->Purpose.get());
               return talk && talk->NPC == character;
           });
}

/** A character says its greetings in turn: those since the last quest that changed them. */
const LString& InteractiveLayer::nextGreeting() {
    const PopulaceAttribute& record = *npc_->get_PopulaceAttribute();
    if (isAsked(record.Guid)) return record.Talk;
    const auto hero = leadHero();
    std::vector<const LString*> greetings{&record.Talk};
    uint32_t since = 0;
    for (const PopulaceGreeting& greeting : record.Greeting) {
        if (greeting.Since && !(hero && hero->IsMissionCompleted(greeting.Since))) continue;
        if (greeting.Since != since) greetings.clear();
        since = greeting.Since;
        greetings.push_back(&greeting.Text);
    }
    return *greetings[visits_[record.Guid]++ % greetings.size()];
}

/** What a character says between two quests: its sentences take turns. */
void InteractiveLayer::talkOn() {
    const PopulaceAttribute& record = *npc_->get_PopulaceAttribute();
    std::vector<XString> sentences;
    _SplitString(sentences, record.TalkOn.Translate(), '|', true);
    if (!sentences.empty()) greeting_ = sentences[talksOn_[record.Guid]++ % sentences.size()];
}

void InteractiveLayer::refreshNpcUnit() {
    if (!npc_ || !npc_->get_Attribute()) return;
    PopulaceFunctions commands = MissionFunctionsOf(*npc_);
    // Quests that are not done yet come last: they are no news.
    const bool hasMore = !commands.empty() &&
                         !dynamic_cast<const AcceptedTaskFunctionEffector*>(commands.front().get());
    if (std::exchange(tellsMission_, false)) goesOnSoon_ = true;
    if (hasMore && std::exchange(goesOnSoon_, false)) talkOn();
    const PopulaceFunctions reports = ReportsAbout(*npc_);
    commands.insert(commands.begin(), reports.begin(), reports.end());
    commands.insert(commands.end(), npc_->Functions.begin(), npc_->Functions.end());
    show(greeting_, commands);
}

void InteractiveLayer::setNpcMission(const std::shared_ptr<QVPopulaceUnit>& npc,
                                     PopulaceFunction_Mission_Effector* mission) {
    if (!mission || !npc || !npc->get_Attribute()) return;
    npc_ = npc;
    told_ = REF<PopulaceFunction_Mission_Effector>::share(mission);
    tellsMission_ = true;
    decides_ = !dynamic_cast<const AcceptedTaskFunctionEffector*>(mission);
    show(mission->getTalkContent(), {mission->get_Command()});
}

void InteractiveLayer::show(const XString& talk, const PopulaceFunctions& commands) {
    SecondTap::rest(); // an answer must be read before it is given
    SetNpcImage();
    SetText(talker_, npc_->get_Name());
    showTalk(talk);
    const auto hero = leadHero();
    size_t shown = 0;
    for (size_t i = 0; i < std::min(commands.size(), kCommands); ++i)
        if (commands[i]->CheckInteraction(hero) >= 0) commands_[shown++] = commands[i];
    std::fill(commands_.begin() + ptrdiff_t(shown), commands_.end(), nullptr);
    for (size_t i = 0; i < kCommands; ++i) showCommand(i, commands_[i].get());
    pointOn();
    centreCommands(shown);
    leaveViewOnHero();
}

/** Writes a little smaller if a line would otherwise end inside a word. */
static void keepWordsWhole(CTTFLabel& label, const XString& text) {
    constexpr float kLarge = 26, kSmall = 23;
    for (float size = kLarge; size >= kSmall; --size) {
        label.setFontSize(size);
        label.setText(text);
        const std::string said = label.text();
        const auto lines = pane::breakLines(said, label.font(), size, label.dimensions().width);
        if (!pane::tearsWords(said, lines)) return;
    }
    label.setFontSize(kLarge);
}

/** An offer ends with what the quest pays, in lines that begin with a bracket. They are set apart
 *  from what the character says. */
void InteractiveLayer::showTalk(const XString& talk) {
    constexpr float kBetween = 8;
    if (!content_ || !wages_) return;
    const int end = talk.Find("\n【");
    const pane::Size paper = content_->parent()->contentSize();
    keepWordsWhole(*content_, end < 0 ? talk : talk.Left(end));
    wages_->setText(end < 0 ? XString() : talk.Mid(end + 1));
    wages_->setVisible(end >= 0);
    const float said = content_->contentSize().height + kBetween;
    const float paid = end < 0 ? 0 : wages_->contentSize().height + kBetween;
    const float middle = paper.height / 2;
    content_->setPosition({content_->position().x, middle + paid / 2});
    wages_->setPosition({wages_->position().x, middle - said / 2});
}

/** An arrow behind the last word, or below it if the line is full, shows that a tap on the words
 *  leads on. */
void InteractiveLayer::pointOn() {
    constexpr float kGap = 6;
    SetShown(arrow_, goesOn());
    const CTTFLabel* last = wages_ && wages_->visible() ? wages_.get() : content_.get();
    if (!arrow_ || !last || last->text().empty()) return;
    const float line =
        pane::breakLines(last->text(), last->font(), last->fontSize(), last->dimensions().width)
            .back()
            .width;
    const pane::Rect box = last->boundingBox();
    const pane::Size size = arrow_->contentSize();
    const float end = box.left() + line;
    const bool isFull = end + kGap + size.width > box.right() && box.bottom() >= size.height;
    arrow_->setPosition(
        isFull ? pane::Vec2{end - size.width, box.bottom() - size.height}
               : pane::Vec2{std::min(end + kGap, box.right() - size.width), box.bottom()});
}

/** The portrait stands at the left of the panel. When it would hide the hero there, it changes
 *  places with the texts. */
void InteractiveLayer::leaveViewOnHero() {
    constexpr float kPortraitWidth = 256, kToTheRight = 778; // points
    const auto hero = leadHero();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    pane::Node* panel = talker_ ? talker_->parent() : nullptr;
    if (!panel || !figure || !figure->get_Node()) return;
    const pane::Size size = figure->get_Node()->contentSize();
    const float place = panel->toLocal(figure->get_Node()->toWorld({size.width / 2, 0})).x;
    const bool changes = place < kPortraitWidth;
    if (changes == portraitAtRight_) return;
    const float direction = changes ? 1 : -1;
    for (pane::Node* child : panel->children()) {
        const pane::Rect box = child->boundingBox();
        const bool isClose = child->childByTag(kClose);
        if (isClose || child->tag() == NodeUtil::kBackgroundTag) continue;
        const float middle = box.left() + box.size.width / 2;
        const bool isPortrait = portraitAtRight_ ? middle > kToTheRight : middle < kPortraitWidth;
        child->setPosition(child->position() +
                           pane::Vec2{direction * (isPortrait ? kToTheRight : -kPortraitWidth), 0});
    }
    if (firstPlace_) firstPlace_->x -= direction * kPortraitWidth;
    portraitAtRight_ = changes;
}

bool InteractiveLayer::hidesMostOf(const QVUnit& unit) const {
    constexpr float kBody = 0.7f;   // part of the painting's width
    constexpr float kKnees = 0.35f; // part of the figure's height
    const ActionShape* figure = unit.GetActionShape();
    const pane::Node* body = figure ? figure->get_Sprite() : nullptr;
    if (!body) return false;
    const auto middleOf = [](pane::Size size) {
        return pane::Vec2{size.width / 2, size.height / 2};
    };
    const pane::Size whole = body->contentSize();
    const pane::Vec2 knees = body->toWorld({whole.width / 2, whole.height * kKnees});
    const bool isBystander = &unit != npc_.get() && &unit != leadHero().get();
    if (isBystander && talker_ && Covers(talker_->parent(), knees)) return true;
    if (!painting_ || !painting_->visible()) return false;
    const pane::Size size = painting_->contentSize();
    const pane::Vec2 way = painting_->toLocal(body->toWorld(middleOf(whole))) - middleOf(size);
    return std::abs(way.x) < kBody * size.width / 2 && std::abs(way.y) < size.height / 2;
}

/** The layout has places for four commands; fewer commands are centred among them. */
void InteractiveLayer::centreCommands(size_t shown) {
    const auto menuOf = [this](size_t index) {
        const auto& button = controls_[index * kPlaces + kButton];
        return button ? button->parent() : nullptr;
    };
    if (!menuOf(0) || !menuOf(1)) return;
    if (!firstPlace_) firstPlace_ = menuOf(0)->position();
    const pane::Vec2 step = menuOf(1)->position() - menuOf(0)->position();
    const pane::Vec2 first =
        *firstPlace_ + step * (float(kCommands - std::max(shown, size_t(1))) / 2);
    for (size_t i = 0; i < kCommands; ++i)
        if (pane::Node* menu = menuOf(i)) menu->setPosition(first + step * float(i));
}

void InteractiveLayer::showCommand(size_t index, const PopulaceFunctionEffector* command) {
    const auto* controls = &controls_[index * kPlaces];
    if (pane::Node* button = controls[kButton]) button->setVisible(command != nullptr);
    if (!command) return;
    if (auto* icon = dynamic_cast<CommonSprite*>(controls[kIcon].get())) {
        const XString name = command->Icon.IsEmpty() ? "NpcDefault" : command->GetIconName();
        replacePicture(*icon, icons()->FindAttribValueEx(name + "/icon"));
    }
    if (auto* title = dynamic_cast<CTTFLabel*>(controls[kTitle].get()))
        title->setText(command->Title.Translate());
}

/** Shows the painted portrait, or the figure of a character that has none. */
void InteractiveLayer::SetNpcImage() {
    constexpr float kWidth = 196, kFoot = 0.161f; // points; fraction of the frame
    constexpr int kZ = 3;
    if (portrait_) portrait_->Detach();
    portrait_ = nullptr;
    SetShown(painting_, false);
    const XString& painting = npc_->get_PopulaceAttribute()->MainHeadIcon;
    if (painting_ && !painting.IsEmpty())
        return paintingPicture_.loadInto(painting_, painting, "InteractiveLayer: no portrait");
    const ActionShape* figure = npc_->GetActionShape();
    if (!frame_ || !figure) return;
    portrait_ = REF<ActionShape>(new ActionShape);
    portrait_->set_SpriteFile(figure->get_SpriteFile(), false);
    if (!portrait_->get_Sprite() || portrait_->get_ShadowScale() <= 0) return;
    const pane::Size frame = frame_->contentSize();
    portrait_->SetAnchor(0.5f, 0);
    portrait_->set_Scale(kWidth /
                         (ActionShape::cs_nBaseShadowWidth * portrait_->get_ShadowScale()));
    portrait_->set_Location({frame.width / 2, frame.height * kFoot});
    frame_->addChild(portrait_->get_Sprite(), kZ);
}

/** A quest comes first, and has a single answer: a tap on the words leads on. */
bool InteractiveLayer::goesOn() const {
    return tellsMission_ ||
           dynamic_cast<const PopulaceFunction_Mission_Effector*>(commands_.front().get());
}

unsigned InteractiveLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                pane::Touch* touch) {
    const pane::Node* panel = talker_ ? talker_->parent() : nullptr;
    const pane::Own<pane::Node> answer = controls_[kButton].get();
    if (event == kTouchClick && panel) {
        const pane::Rect box = panel->boundingBox();
        const bool isOnPanel = box.contains(point);
        const bool isBelow = point.y < box.bottom();             // where thumbs rest
        const bool isAll = !tellsMission_ && !commands_.front(); // there is nothing to choose
        // These go on wherever one taps, but a tap beside a quest's question decides nothing.
        const bool isStory = tellsMission_ ? !decides_ : !commands_[1];
        if (isAll && isOnPanel)
            keyBack();
        else if (goesOn() && answer && (isOnPanel || isBelow || isStory))
            btnCallback(answer.get());
    }
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void InteractiveLayer::btnCallback(pane::Object* button) {
    const auto* item = dynamic_cast<pane::Node*>(button);
    if (!item) return;
    if (item->tag() == kClose) return keyBack();
    for (size_t i = 0; i < kCommands; ++i) {
        if (item->tag() != kFirstCommand + int(i * kPlaces)) continue;
        const REF<PopulaceFunctionEffector> command = commands_[i];
        if (!command) return;
        const auto carryOut = [&] { command->OnInteraction(leadHero(), npc_); };
        // The button of a quest's text belongs to the next command before the answer has come.
        tellsMission_ ? pane::callFor(nullptr, carryOut) : carryOut();
        return;
    }
}

void InteractiveLayer::keyBack() {
    GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
