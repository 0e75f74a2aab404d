// The bar above the main window: who the player is, what he owns, and the way to the settings.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "core/ModWinBase.h"

namespace game {

class TopBar final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static TopBar& instance() { return rt::singleton<TopBar>(); }

    std::optional<rt::Point> counterOf(std::string_view wealthId) const; // the middle of its icon, on the stage

protected:
    void initFun() override;
    void disposeFun() override;
    void initUiFun() override;
    void showFun() override;
    void initEvtFun() override;
    void doSecAutoStart() override { refresh(); }

private:
    friend TopBar& rt::singleton<TopBar>();
    TopBar() : ModWinBase(NAME) {}

    void addPlayer();
    void addCounters();
    void onSections();
    void onData(const DataChange& change);
    void refresh();
    void openSettings();

    struct Counter
    {
        rt::Ref<QmTextfield> amount;
        double right;
        rt::Point icon;
    };
    std::vector<Counter> counters_;
    rt::Ref<rt::Sprite> root_;
    rt::Ref<QmTextfield> name_;
    rt::Ref<QmImage> nameBack_, head_;
};

} // namespace game
