// One slot of the shop of generals: its title, its offer, how often it was bought, and two buttons.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/component/icon/ObjIcon.h"
#include "component/base/PooledSprite.h"

namespace game {

class WwyyItem final : public PooledSprite<WwyyItem>
{
public:
    static constexpr auto NAME = "WwyyItem";
    static std::string getTitle(std::string_view slotKey);

    // Without an offer in the slot's record its buttons are off.
    using Choice = rt::Handler<void(const rt::Key& slotKey)>;
    void resetData(double width, double height, const rt::Value& slot, const rt::Key& slotKey, const Choice& refresh,
                   const Choice& buy);
    void setText(const std::string& counter);

    double width() const override { return size_.x; }
    double height() const override { return size_.y; }

    void sclear() override;

private:
    double addButton(rt::Borrowed<QmButton>& button, const char* word, int colour, double bottom, const Choice& chosen);
    void showContents() const;

    rt::Point size_;
    rt::Key slotKey_;
    rt::Rect counterBox_;
    rt::Ref<QmTextfield> counter_;
    rt::Borrowed<ObjIcon> icon_;
    rt::Borrowed<QmButton> buy_, refresh_;
};

} // namespace game
