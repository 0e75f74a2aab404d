// The icon of what is no item: a recharge or a privilege. Its record names the picture, as iconPath.
#pragma once

#include "basic/component/icon/IconBase.h"

namespace game {

class PayPropIcon final : public PooledDisplay<PayPropIcon, IconBase>
{
public:
    static constexpr auto NAME = "PayPropIcon";

    void resetPayPropIcon(const rt::Value& record, int sizeType = SIZE_TYPE0)
    {
        resetIconBase(sizeType);
        setIconImg(rt::toText(record["iconPath"].orElse("")));
    }
};

} // namespace game
