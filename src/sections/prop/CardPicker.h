// The base of the pickers of items and of pieces: a title, cards to tick, and two buttons. It keeps the selection and
// knows nothing of the purpose: the opener reads the selection in its callbacks, and closes the picker.
//
// The selection is emptied whenever the picker starts, also after a box above it. The back key calls nobody.
#pragma once

#include "basic/component/bar/KivTopTextBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/component/list/ScrollItemList.h"
#include "core/RunningWin.h"
#include "core/TypedParam.h"

namespace game {

class CardPicker : public RunningWin
{
public:
    using Call = rt::Handler<void()>;

    void resetUpText(const std::string& text);
    void resetDownText(const std::string& text);

    bool reset(const rt::Value& actPar) override;
    void stop(bool /*dispose*/) override { release(); }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    CardPicker(const rt::Key& name, int cardSizeType) : RunningWin(name), cardSizeType_(cardSizeType) {}

    struct Request
    {
        rt::Value items; // views; without a list the picker shows the sign of an empty one
        int maxSltNum = 1;
        std::string upTitle = {}, downTitle = {};
        Call sltChangeFun = {}, sureClickFun = {}, cancelClickFun = {};
        std::function<bool(const rt::Value& item)> isLegal = {};
        Call clickOtherFun = {};
        int custSltStyle = 0;
    };
    using Param = TypedParam<Request>;

    template <class View>
    static rt::Value listOf(const std::vector<rt::Ref<View>>& views)
    {
        return rt::array(std::vector<rt::Value>(views.begin(), views.end()));
    }
    template <class View>
    static auto testOf(const rt::Handler<bool(const rt::Ref<View>&)>& isLegal)
    {
        return
            [isLegal, isGiven = bool(isLegal)](const rt::Value& item) { return !isGiven || isLegal(item.as<View>()); };
    }
    template <class View>
    std::vector<rt::Ref<View>> selection() const
    {
        std::vector<rt::Ref<View>> views;
        for (const int index : selected_)
            views.push_back(param_->items[index].template as<View>());
        return views;
    }

    virtual void fillCell(KivChildItem& cell) = 0;
    bool isSelected(const rt::Value& item) const { return std::ranges::count(selected_, param_->items.indexOf(item)); }
    void preset(const rt::Value& item, bool selected);
    void selectAll(bool isTicked); // all that pass the test, however many

    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;

    rt::Ref<Param> param_;

private:
    void onCell(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    bool toggle(int index);
    bool mayJoin(int index) const;
    void tell(Call call) const { rt::guarded(name().text(), call); }
    void onButton(const std::string& tag) const;

    const int cardSizeType_;
    std::vector<int> selected_; // places in the list, the oldest first
    rt::Ref<KivTopTextBar> titleLine_;
    rt::Ref<ScrollItemList> grid_;
    rt::Ref<DownConfirmBox> confirmBar_;
};

} // namespace game
