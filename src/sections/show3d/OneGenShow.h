// One general's figure over the whole stage. He is looked for in the area that the map shows.
//
//     Sections::show(OneGenShow::NAME, NAME, rt::record({{"masterId", lord}, {"genKey", key}}));
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/component/general/GenShow.h"
#include "core/Section.h"

namespace game {

class OneGenShow final : public Section
{
public:
    static constexpr auto NAME = "OneGenShow";
    static OneGenShow& instance() { return rt::singleton<OneGenShow>(); }

    bool reset(const rt::Value& actPar) override;
    void stop(bool dispose) override;
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }

private:
    friend OneGenShow& rt::singleton<OneGenShow>();
    OneGenShow() : Section(NAME) {}

    void aimCamera() const;
    void addCloseButton();

    const rt::Ref<GenShow> show_ = rt::make<GenShow>();
    rt::Ref<QmImage> shade_, light_;
    rt::Borrowed<QmButton> close_;
};

} // namespace game
