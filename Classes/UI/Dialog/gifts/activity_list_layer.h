#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"

#include <functional>

namespace Hollowmere {

class ActivityUnitBtn;
class CommonGrid;
class CommonScrollLayer;

/** The pages of the activity centre that have a class; other kinds consist of a layout only. */
enum ActivityListClassify : int32_t {
    Activity_LevelGifts = 3,
    Activity_VipBags = 8,
    Activity_TaskBags = 9,
    Activity_LoginAward = 10,
    Activity_TotalLogin = 11,
    Activity_MonthlyCard = 12,
    Activity_Newbie = 13,
};

/** The activity centre: a column of activities, and the page of the selected one. If the server has
 *  a newer list, it is downloaded before the first page is shown. */
class CActivityListLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CActivityListLayer() { m_nNewbieGuideId = 12; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Lets the back key close the dialog during a download. */
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

    /** Selects the page for the next opening: by name, or else by kind, or else the first one. */
    void openLater(const char* name, int kind);
    /** Marks the activities with awards that can be taken. */
    void VisibleBtnAnima();

private:
    static const LayoutNeeds kOfPages;

    void btnChargeCallBack(pane::Object*);
    void btnHunNengCallBack(pane::Object*);
    void btnBaiguiCallBack(pane::Object*);
    void btnLoginCallBack(pane::Object*);
    void btnJuBaoPenCallBack(pane::Object*);
    void onActivityUnitClicked(pane::Object* title);

    /** Covers the screen until the file has arrived, or until a time limit. */
    void fetch(const char* path, bool ofPage, std::function<void()> then);
    void endFetching();
    void reloadActivities();
    void showGrounds(bool visible);
    void showButtons();
    void initBtns();
    void openDescLayer(ActivityUnitBtn* button, bool fetchFile);
    void openDescLayer(const std::function<bool(const ActivityUnitBtn&)>& wanted);
    CommonLayer* createPage(int kind, const char* layout);

    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<pane::Node> columnGround_, pageGround_;
    pane::Weak<CommonGrid> buttons_;
    pane::Weak<pane::Node> container_;
    pane::Weak<CommonLayer> page_; // child of the container
    pyx_singlebyte::XString pageTitle_;
    pane::Own<LoadingLayer> loading_;
    unsigned fetching_ = 0; // number of the download that is waited for
    bool fetched_ = false;
    std::function<void()> pendingOpener_;
};

} // namespace Hollowmere
