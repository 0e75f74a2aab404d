// An option that shows a widget of its own kind, and is as large as that is. Whoever selects it gives it a style; it
// goes back to the plain one by itself.
//
//     option->resetCustomSp(row);
//     option->setGroupName(NAME);
#pragma once

#include "component/base/PooledSprite.h"
#include "component/opt/CustomSp.h"
#include "component/opt/OptionButton.h"

namespace game {

class CustomOption final : public PooledSprite<CustomOption, OptionButton>
{
public:
    static constexpr auto NAME = "CustomOption";
    static constexpr int PLAIN = -1;

    explicit CustomOption(const rt::Key& touchKey) : touchKey_(touchKey) {}

    void resetCustomSp(const rt::Ref<CustomSp>& content); // which stays the caller's
    const rt::Ref<CustomSp>& customSp() const { return content_; }
    void setStyle(int style);

    double width() const override { return content_ ? content_->width() : 0; }
    double height() const override { return content_ ? content_->height() : 0; }

    void sclear() override;

private:
    rt::Key touchKey() const override { return touchKey_; }
    void onUnselected() override { setStyle(PLAIN); }

    const rt::Key touchKey_;
    rt::Ref<CustomSp> content_;
};

} // namespace game
