/*
 * Runs the choice of profession, sex and name up to the request that creates the hero.
 * initialize() builds the cards and makes a first step of the carousel; later, buttons and slides
 * lead to chgProfScroll() or changeSex(). Both set animating_ and update the displayed choice at
 * once, and callbackAnimationEnd() clears the flag and carries out a choice made meanwhile.
 * createRole() checks the name, then sends the choice or logs in first, in which case
 * onLoggedInAgain() resumes it.
 */
#include "Classes/UI/Dialog/role_creation/role_creation_layer.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/role_creation/role_rotate_action.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/names.h"
#include "Classes/unit/chat.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace Hollowmere {

namespace {

constexpr float kStep = 1, kWords = 0.25f; // seconds

// Professions count from 1, so the tags marked "+ profession" begin one above their constant;
// kNeeds therefore binds those arrays from kPlace + 1 and kProfessionButton + 1.
enum Tag {
    kCarousel = 3004,
    kDescription = 3005,
    kPicture = 3007,
    kNameField = 3018,
    kRandomName = 3020,
    kCreate = 3021,
    kFigureFrame = 3026,
    kFigure = 3027,
    kPlace = 3040, // + profession
    kPortraits = 3101,
    kProfessionButton = 3150, // + profession
    kProfessionName = 3170,   // + profession; chooses it, too
    kManChosen = 3161,
    kWomanChosen = 3162,
};

// Positions on the oval, as fractions of a turn
constexpr float kFront = 0.75f, kLeft = 0.1f, kRight = 0.4f;

// A path between two resting places. Only its ends are given; the direction comes from the flag
// passed to RoleRotateAction. Forward from 0.75 to 0.1 passes 1 and covers 0.35 of a turn.
struct Way {
    float begin, end;
};
// The movements of the front card, the next card and the previous card
constexpr Way kForward[] = {{kFront, kLeft}, {kRight, kFront}, {kLeft, kRight}};
// In both tables a card begins where the step before has left it: at rest the next card is on the
// right and the previous one on the left. A change of one row must keep this true for the others,
// or a card jumps when the next step starts.
constexpr Way kBackward[] = {{kFront, kRight}, {kRight, kLeft}, {kLeft, kFront}};

} // namespace

const LayoutNeeds RoleCreationLayer::kNeeds =
    NeedsOf<RoleCreationLayer>("ui/config/ui_config_role_creation.xml")
        .part(kCarousel, &RoleCreationLayer::carousel_)
        .part(kDescription, &RoleCreationLayer::description_)
        .part(kPicture, &RoleCreationLayer::picture_)
        .part(kNameField, &RoleCreationLayer::nameField_)
        .part(kPlace + 1, &RoleCreationLayer::places_)
        .part(kFigureFrame, &RoleCreationLayer::figureFrame_)
        .part(kManChosen, &RoleCreationLayer::manChosen_)
        .part(kWomanChosen, &RoleCreationLayer::womanChosen_)
        .part(kPortraits, &RoleCreationLayer::portraits_)
        .part(kProfessionButton + 1, &RoleCreationLayer::professionButtons_)
        .callback("btnCallback", &RoleCreationLayer::btnCallback)
        .callback("btnClose", &RoleCreationLayer::btnClose)
        .callback("chgProf", &RoleCreationLayer::chgProfCallback)
        .callback("chgToMale", &RoleCreationLayer::chgToMaleCallback)
        .callback("chgToFemale", &RoleCreationLayer::chgToFemaleCallback)
        .callback("scrollLeft", &RoleCreationLayer::scrollLeftCallback)
        .callback("scrollRight", &RoleCreationLayer::scrollRightCallback);

RoleCreationLayer::RoleCreationLayer() = default;

RoleCreationLayer::~RoleCreationLayer() {
    // The field is held only weakly and may outlive this layer, so it must not keep a pointer to
    // it.
    if (nameField_) nameField_->setDelegate(nullptr);
}

RoleCreationLayer* RoleCreationLayer::create(pane::Node* scene) {
    return makeFromLayout<RoleCreationLayer>(scene);
}

bool RoleCreationLayer::initialize() {
    GameSound::shared()->PlayMusic(GameConfig::shared()->get_ConfigText("CreateRoleScene/Music"));
    // chgProfScroll() and showChoice() use these three without a check; the other parts of the
    // layout are tested where they are used.
    if (!description_ || !picture_ || !carousel_) return false; // already logged
    // Only the starting point of the first step: that step goes backward, so a 1 here ends with
    // profession 3 in front.
    profession_ = 1 + int(lrand48() % kProfessions);
    if (!buildCards() || !LoadXmlFromFile(names_, "db/name.xml", true, true)) return false;
    // Must follow buildCards(), whose cards it moves, and precede randNewName(), because it sets
    // sex_, which selects the list of names.
    chgProfScroll(kStep, true);
    randNewName();
    if (nameField_) nameField_->setDelegate(this);
    return true;
}

// The cards

bool RoleCreationLayer::buildCards() {
    // The same for all cards, so that another profession doesn't change the sex.
    const auto sex = SexualityClassify(1 + lrand48() % 2);
    for (int i = 0; i < kProfessions; ++i) {
        const int profession = i + 1;
        ProfLayerUnit* card = ProfLayerUnit::create(profession, sex);
        if (!card) {
            PYX::Log("RoleCreationLayer::initialize faild: cannot create ProfessionClassify for "
                     "prof[%d]",
                     profession);
            return false;
        }
        for (const auto index : {ProfLayerUnit::kMale, ProfLayerUnit::kFemale}) {
            // The male portraits come first, then the female ones: profession 2 (i = 1) takes the
            // places 1 and 4.
            const int place = i + (index == ProfLayerUnit::kFemale ? kProfessions : 0);
            pane::Sprite* portrait = portraits_[size_t(place)];
            if (!portrait) {
                PYX::Log("RoleCreationLayer::initialize faild: cannot create pRoleSprite of "
                         "tag[%d]",
                         kPortraits + place);
                return false;
            }
            card->setRoleSprite(index, portrait);
        }
        card->reorderSex();
        // The cards start invisible; the first step lets only the chosen one grow to full size.
        card->setScale(0);
        carousel_->addChild(card);
        cards_[size_t(i)] = card;
    }
    return true;
}

// Moves all three cards by one place. The new choice is valid as soon as this returns, although
// the cards are still moving. Callers must make sure that nothing is animating, since the paths
// begin at the resting places.
void RoleCreationLayer::chgProfScroll(float seconds, bool backward) {
    const int current = profession_ - 1;
    // Adding 2 modulo 3 is one step back without a negative value: from index 0 the next is 1 and
    // the one before is 2.
    const int next = (current + 1) % kProfessions, before = (current + 2) % kProfessions;
    const int chosen = backward ? before : next;
    const pane::Size size = carousel_->contentSize();
    const auto turn = [&](int place) {
        const Way& way = (backward ? kBackward : kForward)[place];
        return RoleRotateAction::create(
            seconds, {{}, size.height / 6, size.width / 3, way.begin, way.end, backward});
    };

    animating_ = true;
    // Hiding the words takes kWords seconds, the same as the delay below, so they reappear when
    // they have just gone.
    callbackDescLabel(false);
    // The next words come at once, not when the figures stand: the player waits for them.
    runAfter(*this, kWords, InvokeAction::create([this] { callbackDescLabel(true); }));
    int place = 0;
    // The order must be that of the rows in kForward and kBackward, because place selects the row.
    for (const int index : {current, next, before}) {
        ProfLayerUnit* card = cards_[size_t(index)];
        const float scale = index == chosen ? 1 : 0;
        carousel_->reorderChild(card, place);
        pane::Finite* way =
            pane::Together::create({turn(place++), pane::scaleTo(seconds, scale, scale)});
        // Only one card reports the end, so callbackAnimationEnd() runs once for each step.
        if (index == chosen)
            way = pane::Sequence::create(
                {way, pane::call({this, &RoleCreationLayer::callbackAnimationEnd})});
        card->run(way);
    }
    carousel_->sortChildren();
    // Set before showChoice() and frontCard() are used, as both depend on it to find the new card.
    profession_ = chosen + 1;
    showChoice();
    setProfAnimation(frontCard()->getActFile(), 1.5f);
}

// Takes everything from the front card, including sex_, so the card has to be up to date before
// this is called. If the picture can't be loaded, the earlier one stays.
void RoleCreationLayer::showChoice() {
    const ProfLayerUnit& card = *frontCard();
    sex_ = card.getSex();
    SetShown(manChosen_, sex_ == Sexuality_Male);
    SetShown(womanChosen_, sex_ == Sexuality_Female);
    description_->setText(card.getProfDesc());
    if (pane::Texture* texture = pane::TextureStore::shared().load(card.getProfDescImgFile())) {
        picture_->setTexture(texture);
    }
    updateProBtnState();
    showPlace();
}

void RoleCreationLayer::showPlace() {
    for (int i = 0; i < kProfessions; ++i)
        if (pane::Sprite* place = places_[size_t(i)]) {
            // A fade left over from a quick earlier choice would otherwise run against the new
            // one.
            place->stopAllMotions();
            place->run(pane::fadeTo(kStep / 2, i + 1 == profession_ ? 255 : 0));
        }
}

void RoleCreationLayer::callbackDescLabel(bool shows) {
    // Hiding and showing can overlap, so the earlier sequence is ended first; its last action
    // could otherwise hide words that have just appeared.
    description_->stopAllMotions();
    if (shows)
        description_->run(pane::Sequence::create(
            {pane::show(), pane::Together::create(
                               {pane::scaleTo(kWords, 0.8f, 0.8f),
                                pane::Ease::create(pane::fadeIn(1), pane::ease::rateOut, 5)})}));
    else
        description_->run(pane::Sequence::create(
            {pane::Together::create({pane::scaleTo(kWords, 0.3f, 0.3f), pane::fadeOut(kWords)}),
             pane::hide()}));
}

void RoleCreationLayer::updateProBtnState() {
    // The button of the current profession is disabled, the others stay usable even during a
    // motion, when a press is remembered.
    for (int i = 0; i < kProfessions; ++i)
        if (professionButtons_[size_t(i)])
            professionButtons_[size_t(i)]->setEnabled(i + 1 != profession_);
}

// Replaces the large animated figure. The old one is detached first; if the new one has no sprite,
// none is displayed.
void RoleCreationLayer::setProfAnimation(const XString& actFile, float fadeSeconds) {
    constexpr float kRise = 20;
    if (!figureFrame_) return;
    if (figure_) figure_->Detach();
    figure_ = REF<ActionShape>(new ActionShape);
    figure_->set_SpriteFile(actFile, true);
    pane::Sprite* sprite = figure_->get_Sprite();
    if (!sprite) return;
    addChild(sprite, 100, kFigure);
    figure_->SetAnchor(0.5f, 0);
    // The sprite is a child of this layer, not of the frame, so the point is converted through
    // world coordinates. It lies at the middle of the frame's width, 20 up in the frame's units
    // and then another 20 in the layer's.
    const pane::Vec2 place =
        toLocal(figureFrame_->toWorld({figureFrame_->contentSize().width / 2, kRise}));
    figure_->set_Location(place + pane::Vec2{0, kRise});
    figure_->SetShadow();
    figure_->set_Scale(1);
    // Mostly at once, because its parts shine through each other.
    figure_->RunAction(pane::Ease::create(pane::fadeIn(fadeSeconds), pane::ease::rateOut, 5));
}

// Selection

void RoleCreationLayer::scroll(bool backward) {
    // A slide or an arrow during a motion is dropped, whereas chooseProfession() remembers its
    // choice.
    if (!animating_) chgProfScroll(kStep, backward);
}

void RoleCreationLayer::chgProfCallback(pane::Object* button) {
    const auto* item = dynamic_cast<pane::Node*>(button);
    // A profession has two controls with separate tag ranges: 3152 is above 3150 only and 3172 is
    // above 3170 too, and both give profession 2.
    const int first = item && item->tag() > kProfessionName ? kProfessionName : kProfessionButton;
    if (item) chooseProfession(item->tag() - first);
}

/** While the figures move, the last choice waits until they stand, and so does that of the sex. */
void RoleCreationLayer::chooseProfession(int profession) {
    // Also clears a choice that has been waiting, once it can be carried out. A later press during
    // the same motion replaces the earlier one.
    awaited_ = animating_ ? profession : 0;
    // With three professions each other one is a single step away. From 1 to 3 the remainder is (1
    // - 3 + 3) % 3 = 1, which means backward; from 1 to 2 it is 2, which means forward.
    if (!animating_ && profession != profession_)
        scroll((profession_ - profession + kProfessions) % kProfessions == 1);
}

void RoleCreationLayer::callbackAnimationEnd() {
    // Cleared first, or chooseProfession() would only store the choice again.
    animating_ = false;
    if (awaited_) chooseProfession(awaited_);
    // If the awaited profession has just started another step, the sex keeps waiting for the end
    // of that one.
    if (awaitedSex_ && !animating_) changeSex(*awaitedSex_);
}

void RoleCreationLayer::changeSex(SexualityClassify sex) {
    awaitedSex_ = animating_ ? std::optional(sex) : std::nullopt;
    if (animating_ || sex == sex_) return;
    // Set before chgSex(), which may call callbackAnimationEnd() before it returns; set
    // afterwards, the flag would then never be cleared.
    animating_ = true;
    ProfLayerUnit* card = frontCard();
    card->chgSex({this, &RoleCreationLayer::callbackAnimationEnd});
    // The other cards are scaled to 0 and can change without a motion, so that the sex remains the
    // same when one of them comes to the front.
    for (ProfLayerUnit* other : cards_)
        if (other != card) other->setSex(sex);
    // The card already reports the new sex here, although its figures still move. showChoice()
    // copies it to sex_, which proposeName() needs for the right list.
    showChoice();
    setProfAnimation(card->getActFile(), 0.5f);
    proposeName();
}

unsigned RoleCreationLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                 pane::Touch* touch) {
    if (event == kTouchSlide && touch && !animating_) {
        // Each event overwrites the result, so the last movement before the finger lifts decides.
        // A movement of (8, -3) is sideways to the right and brings the previous profession; (2,
        // -9) is upright and exchanges the sex, and so does an exact diagonal.
        const pane::Vec2 way = touch->location() - touch->previousLocation();
        slidAcross_ = std::abs(way.y) < std::abs(way.x);
        slidRight_ = way.x >= 0;
    }
    if (event == kTouchSlideEnd && !animating_) {
        if (slidAcross_) {
            scroll(slidRight_);
            proposeName();
        } else {
            changeSex(sex_ == Sexuality_Male ? Sexuality_Female : Sexuality_Male);
        }
    }
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void RoleCreationLayer::keyBack() {
    GameScenes::shared()->SwitchTo_LoginScene(false);
}

// The name

XString RoleCreationLayer::getNewNameFromFile(const char* element) const {
    const XmlNode* list = names_.FindFirstNode(element);
    std::vector<XString> names;
    if (list) _SplitString(names, list->get_Text(), ' ', true);
    // Covers both a missing element and one without words, and keeps the modulo below from
    // dividing by zero.
    if (names.empty()) return TR("无名");
    XString name = names[size_t(lrand48()) % names.size()];
    // The text is split at spaces only, so line breaks and tabs of the XML can still cling to a
    // word.
    name.TrimLeft(" \t\r\n");
    name.TrimRight(" \t\r\n");
    return name;
}

XString RoleCreationLayer::getNewName() const {
    return getNewNameFromFile("first_name") +
           getNewNameFromFile(sex_ == Sexuality_Male ? "last_name_male" : "last_name_female");
}

void RoleCreationLayer::randNewName() {
    if (nameField_)
        nameField_->suggest(getNewName());
    else
        PYX::Log("RoleCreationLayer : cannot find pTextField by tag[%d]", kNameField);
}

/** A new name comes with another figure, but not in place of the player's own. */
void RoleCreationLayer::proposeName() {
    if (nameField_ && nameField_->takesSuggestion()) randNewName();
}

void RoleCreationLayer::onTextTooLong() {
    inform(TR("可输入最多6个中文或12个英文字母"));
}

// Tests run from the simplest to the list of forbidden words, and only the first fault is told. An
// empty fault means that the name is valid; roleName_ changes in that case alone.
bool RoleCreationLayer::canCreateRole() {
    const XString name = nameField_ ? nameField_->typedText() : XString();
    XString fault;
    if (name.IsEmpty())
        fault = TR("请输入角色名称");
    else if (!HasOnlyNameCharacters(name))
        fault = XString(TR("角色名称不能包含下列字符")) + "\n" + kVisibleNotInNames;
    else if (QVBaseChat::findKeywords(name))
        fault = TR("角色名称包含禁忌用词，请另外起名");
    if (fault.IsEmpty()) {
        roleName_ = name;
        return true;
    }
    constexpr float kSeconds = 5;
    tell(Asker::always(), fault, {},
         {.yes = TR("确定(%s)"), .title = TR("换个名字"), .seconds = kSeconds});
    return false;
}

void RoleCreationLayer::btnCallback(pane::Object* button) {
    const auto* item = dynamic_cast<pane::Node*>(button);
    if (!item) return;
    if (item->tag() == kRandomName) randNewName();
    if (item->tag() == kCreate) createRole();
}

void RoleCreationLayer::onLoggedInAgain() {
    // The flag is cleared before the call, so one press leads to one attempt; createRole() may set
    // it again if the connection is gone once more.
    if (std::exchange(awaitsLogin_, false)) createRole();
}

// Sends the hero, or starts a login and is called again after it. On that second pass all
// conditions are tested anew, with the name that is in the field by then.
void RoleCreationLayer::createRole() {
    // The server has refused a new login after a lost connection.
    if (GameLogin::shared()->get_AccountName().IsEmpty())
        return GameScenes::shared()->SwitchTo_LoginScene(false);
    const bool isConnected = GameConnections::shared()->get_Connected();
    // The server may have created the hero before the connection ended, and sends him now.
    const bool comes = isConnected && (leadHero() || GameLogin::shared()->isUnderWay());
    // The name is checked only if no hero is on his way, so the player gets no complaint about a
    // name that no longer matters, and before the login, so that a faulty one is corrected first.
    if (comes || !canCreateRole()) return;
    awaitsLogin_ = !isConnected;
    if (awaitsLogin_) {
        GameLogin::shared()->loginGameServer();
        return;
    }
    NetPacket_NewHero hero;
    hero.name = roleName_;
    // During a motion the player's last press counts, not the card in front: with profession_ 1
    // and awaited_ 3, a 3 is sent. The sex follows the same rule.
    hero.profession = uint8_t(awaited_ ? awaited_ : profession_);
    hero.sex = uint8_t(awaitedSex_.value_or(sex_));
    Activity::shared().CreatesHero(roleName_); // the answer may be lost
    Request::CreateHero(hero);
    TipInfoLayer::hold(TR("创建角色中..."));
    // The function captures nothing, so it doesn't depend on this layer still existing when the
    // answers are in.
    WhenAllIsAnswered([] {
        if (leadHero()) return;
        TipInfoLayer::closeTip();
        Activity::shared().AccountIsEmpty(); // the server has refused the name
    });
}

} // namespace Hollowmere
