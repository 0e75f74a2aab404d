// One quiet hint for a player with few cities: on the card of a general whose task is done, or who can be promoted,
// right above his name. It takes no touches, follows the card, and gives way to a touch guide.
#pragma once

#include "component/scroll/KivScrollMltItemBase.h"
#include "utils/Subscriptions.h"

namespace game {

class DJTGuide final : public DisplayBase, private Subscriptions
{
public:
    static DJTGuide& instance() { return rt::singleton<DJTGuide>(); }

    void refreshDJTGuide(const rt::Ref<KivScrollMltItemBase>& list); // for the cards in view; it stands beside the list

private:
    friend DJTGuide& rt::singleton<DJTGuide>();
    DJTGuide() = default;

    void initEvtFun() override { eachFrame(rt::handler(this, &DJTGuide::follow)); }
    void disposeEvtFun() override;
    void build(const std::string& words, double width);
    void follow();

    rt::Ref<KivScrollMltItemBase> list_;
    int index_ = 0;
};

} // namespace game
