// The small silk tag on the icon of a general who has a star skill, with the level of that skill.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"

namespace game {

class General;

class KingSign final : public PooledDisplay<KingSign>
{
public:
    static constexpr auto NAME = "KingSign";
    static rt::Ref<KingSign> getKingSign(const rt::Ref<General>& general); // shows at once
    static void disKingSign(const rt::Ref<KingSign>& sign) { disObject(sign); }

    void resetKingSign(const rt::Ref<General>& general); // none: as of one who has not learnt it
    void resetKingSign(int starLv, bool isClearSkill);   // level 0: not learnt yet; clear: brought to its end

protected:
    void initUiFun() override;
    void showFun() override;
    void disposeUiFun() override;

private:
    void refresh();

    int starLv_ = 0;
    bool isClearSkill_ = false;
    rt::Borrowed<QmImage> back_, circle_;
    rt::Borrowed<QmTextfield> label_, level_;
};

} // namespace game
