/*
 * Shows the known players of this device in a list and reports what the user picks. open builds
 * the dialog from its layout, stores the players and the answers, shows one of the two buttons for
 * a new hero and fills the list with cells. A tap on a row arrives in choose, which finds the
 * player through the row's tag and passes it to the answer. The order of players_ must therefore
 * stay as it was when the list was filled.
 */
#include "host/players_dialog.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "engine/loop.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/translation.h"

namespace host {

using namespace Hollowmere;

namespace {

class PlayerCell : public ListCell {
public:
    static const LayoutNeeds kNeeds;
    const LayoutNeeds* needs() const override { return &kNeeds; }

    void show(const KnownPlayer& player) {
        pane::Texture* head = player.head.IsEmpty()
                                  ? nullptr
                                  : pane::TextureStore::shared().load(player.head.c_str());
        if (head && head_) head_->setTexture(head);
        // Without a picture name, head is null: the sprite keeps its texture but is hidden.
        SetShown(head_.get(), head);
        // Level 0 gives an empty label.
        SetText(level_, player.level ? PYX::FormatTranslated("%d级", player.level) : XString());
        SetText(hero_, player.hero.IsEmpty() ? TR("还没有角色") : player.hero.c_str());
        SetText(account_, player.account.IsEmpty()
                              ? XString(TR("没有账号"))
                              : PYX::FormatTranslated("账号：%s", player.account.c_str()));
        SetShown(lock_.get(), !player.pass);
    }

private:
    pane::Weak<pane::Sprite> head_;
    pane::Weak<CTTFLabel> level_, hero_, account_;
    pane::Weak<pane::Node> lock_;
};

// The numbers must match those of the parts in the layout.
const LayoutNeeds PlayerCell::kNeeds = NeedsOf<PlayerCell>("known_player")
                                           .part(1, &PlayerCell::head_)
                                           .part(2, &PlayerCell::level_)
                                           .part(3, &PlayerCell::hero_)
                                           .part(4, &PlayerCell::account_)
                                           .part(5, &PlayerCell::lock_);

} // namespace

const LayoutNeeds PlayersDialog::kNeeds = NeedsOf<PlayersDialog>("ui/config/desktop_players.xml")
                                              .part(10, &PlayersDialog::list_)
                                              .part(21, &PlayersDialog::newHero_)
                                              .part(22, &PlayersDialog::goldenNewHero_)
                                              .callback("btnOther", &PlayersDialog::btnOther)
                                              .callback("btnNew", &PlayersDialog::btnNew)
                                              .callback("btnClose", &PlayersDialog::btnClose);

PlayersDialog* PlayersDialog::open(std::vector<KnownPlayer> players, bool wantsNewHero,
                                   Answers answers) {
    auto* dialog = makeFromLayout<PlayersDialog>(pane::Loop::shared().runningScreen());
    if (!dialog) return nullptr;
    // Stored before the list is filled, because the rows are made from players_ and choose reads
    // the same vector later: tag 2 means players_[2], the third player.
    dialog->players_ = std::move(players);
    dialog->answers_ = std::move(answers);
    // The parent is switched, so that everything around the label goes with it. Exactly one of the
    // two is visible.
    dialog->newHero_->parent()->setVisible(!wantsNewHero);
    dialog->goldenNewHero_->parent()->setVisible(wantsNewHero);
    fillList<PlayerCell>(dialog->list_, dialog->players_,
                         [&](PlayerCell& cell, const KnownPlayer& player) {
                             cell.setListener({dialog, &PlayersDialog::choose});
                             cell.show(player);
                         });
    return dialog;
}

void PlayersDialog::choose(pane::Node* row) {
    // A copy, because the answer may close the dialog, and a reference into players_ would then
    // dangle.
    const KnownPlayer player = players_[size_t(row->tag())];
    std::function(answers_.player)(player);
}

} // namespace host
