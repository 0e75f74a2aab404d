// The general himself, before the wash of his quality: his half body, or else the figure that fights for him.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/general/GenShow.h"
#include "basic/component/sani/HalfBody.h"
#include "core/Section.h"

namespace game {

class GenTopView final : public rt::Sprite
{
public:
    explicit GenTopView(const Section& screen);
    ~GenTopView() override { clear(); }

    void refresh(const rt::Ref<General>& general, double baseline, double height); // builds anew only for another one
    void clear();
    void setBodyVisible(bool isVisible) const;

private:
    void build();
    rt::Rect placeHalfBody(double baseline, double height) const;
    rt::Rect placeModel(double baseline, double height) const;

    const Section& screen_;
    rt::Ref<General> general_;
    rt::Ref<Ani> wash_;
    rt::Borrowed<HalfBody> halfBody_;
    rt::Ref<GenShow> model_;
    const rt::Ref<rt::Quad> clickArea_ = rt::make<rt::Quad>(1, 1);
};

} // namespace game
