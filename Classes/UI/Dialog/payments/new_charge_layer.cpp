/*
 * Fills a scrolling grid with one cell for each item of goods and passes a tap on a cell back to
 * the source of the goods. Showing the dialog subscribes to the hero's values, rebuilds the cells
 * and then marks the doubled amounts; hiding it drops the subscription. A cell keeps only its
 * index, so the order of the goods must not change while the cells exist.
 */
#include "Classes/UI/Dialog/payments/new_charge_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/client_identity.h"
#include "engine/sprite.h"

#include <cstdlib>
#include <string>

#include <cstring>

namespace Hollowmere {

namespace {

/** Removes an explanation in brackets from a title, because there is no room for it. */
std::string beforeBracket(const char* title) {
    // "60(abc)" becomes "60". A title that starts with the bracket stays whole, since cutting it
    // would leave nothing; one without a bracket is also unchanged.
    const std::string text(title);
    const size_t bracket = text.find('(');
    return bracket == 0 ? text : text.substr(0, bracket);
}

/** Removes the currency from the end of a price if it is a Chinese character: "6元". */
std::string withoutMoney(const char* price) {
    std::string text(price);
    // In UTF-8 a Chinese character of this kind takes three bytes, the first of them 0xE0 to 0xEF.
    // "6元" has four bytes, so the test looks at the second one, and one byte, "6", is left. A
    // price such as "$6" is too short and stays as it is.
    const bool endsInChinese = text.size() >= 3 && (text[text.size() - 3] & 0xF0) == 0xE0;
    if (endsInChinese) text.resize(text.size() - 3);
    return text;
}

} // namespace

const LayoutNeeds CNewChargeLayer::kNeeds =
    NeedsOf<CNewChargeLayer>("ui/config/ui_config_new_charge.xml")
        .part(61, &CNewChargeLayer::scroll_)
        .part(6, &CNewChargeLayer::cells_);

MenuCallback CNewChargeLayer::getMenuSelectorFunc(const char* name) {
    // The layouts of other channels have a button for this.
    if (strcmp(name, "btnRights") == 0)
        return static_cast<MenuCallback>(&CNewChargeLayer::btnRights);
    return CommonFullScreenFuncLayer::getMenuSelectorFunc(name);
}

bool CNewChargeLayer::initAfterCreate() {
    header_.find(*this);
    reset();
    return true;
}

void CNewChargeLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = visible ? leadHero() : nullptr;
    // Dropped in every case, so that showing the dialog twice does not leave two subscriptions and
    // a hidden one does not react.
    ofValues_ = {};
    if (!hero) return;
    ofValues_ = hero->SingleValueChanged.subscribe({this, &CNewChargeLayer::onSingleValueChanged});
    reset();
    // Must come before refreshDoubleState, because it creates new cells, and these start without
    // the mark.
    updateGoods();
    refreshDoubleState();
}

void CNewChargeLayer::onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    // Only the header depends on these values here; the cells are left alone.
    if (kind == SingleValue_VipLevel || kind == SingleValue_TotalGold) reset();
}

void CNewChargeLayer::reset() {
    header_.show(false);
    if (GameWorld::shared()->get_HidesVip()) header_.hide();
}

void CNewChargeLayer::updateGoods() {
    if (!scroll_ || !cells_) return;
    cells_->clear();
    IAPSaleAttribute goods;
    // Without a source of goods the loop does not run and the grid stays empty.
    for (unsigned index = 0; goods_ && index < goods_->getCount(); ++index) {
        if (!goods_->getGoods(index, goods)) continue;
        auto* cell = makeFromLayout<CNewChargeUnit>(this);
        if (!cell) continue;
        cell->show(index, goods);
        // The cell gets the index within the goods, not its position in the grid. After a skipped
        // item the two differ, and buy needs the former.
        cells_->addUnit(cell, index, int(index), false);
    }
    // The grid must place its cells first: the scroll area takes its size from the result, and its
    // default offset from that size.
    cells_->placeUnits(true);
    scroll_->setContentSize(cells_->contentSize());
    scroll_->updateDefaultOffset();
}

// An amount is marked as doubled until the hero has a charge of the same amount recorded for this
// channel. With no records for the channel, every cell with a readable amount is marked, unless
// VIP is hidden.
void CNewChargeLayer::refreshDoubleState() {
    const auto hero = leadHero();
    if (!cells_ || !hero) return;
    const auto records = hero->ChargeRecords.find(ClientIdentity::kChannel);
    for (pane::Node* unit : cells_->units()) {
        auto* cell = dynamic_cast<CNewChargeUnit*>(unit);
        if (!cell) continue;
        const int amount = cell->amount();
        // The comparison with end() has to stay in front, as it guards the access to the record.
        const bool known = records != hero->ChargeRecords.end() && records->second.contains(amount);
        cell->setDoubled(amount != 0 && !known && !GameWorld::shared()->get_HidesVip());
    }
}

void CNewChargeLayer::buy(unsigned index) {
    if (goods_) goods_->buyGoods(index);
}

// One amount

const LayoutNeeds CNewChargeUnit::kNeeds =
    NeedsOf<CNewChargeUnit>("ui/config/ui_config_charge_unit.xml")
        .part(2, &CNewChargeUnit::icon_)
        .part(3, &CNewChargeUnit::title_)
        .part(4, &CNewChargeUnit::price_)
        .part(5, &CNewChargeUnit::description_)
        .part(6, &CNewChargeUnit::doubled_)
        .callback("btnBuy", &CNewChargeUnit::btBuyCallBack);

void CNewChargeUnit::show(unsigned index, const IAPSaleAttribute& goods) {
    index_ = index;
    picture_.loadInto(icon_.get(), goods.icon, "CNewChargeUnit cannot find its picture");
    SetText(title_, beforeBracket(goods.title).c_str());
    SetText(price_, withoutMoney(goods.price).c_str());
    SetText(description_, goods.description);
    setDoubled(false);
}

// Read back from the visible title, so the title has to begin with the number. Otherwise the
// amount is 0 and the cell is never marked as doubled.
int CNewChargeUnit::amount() const {
    return title_ ? atoi(title_->text().c_str()) : 0;
}

void CNewChargeUnit::setDoubled(bool doubled) {
    if (doubled_) doubled_->setVisible(doubled);
}

void CNewChargeUnit::btBuyCallBack(pane::Object*) {
    // The cell sits inside the grid and holds no pointer to its dialog, so it climbs through the
    // parents to the nearest one. Outside such a dialog the tap does nothing.
    for (pane::Node* node = parent(); node; node = node->parent())
        if (auto* dialog = dynamic_cast<CNewChargeLayer*>(node)) return dialog->buy(index_);
}

} // namespace Hollowmere
