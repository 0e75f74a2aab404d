#include "basic/component/RndAniMovie.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "runtime/app/App.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double arrivalMs = 320, bandHeight = 110, sweep = 240;

} // namespace

rt::Ref<RndAniMovie> RndAniMovie::getRndAniMovie(int number)
{
    const auto movie = getObject();
    movie->resetRndAniMovie(number);
    return movie;
}

rt::Borrowed<RndAniMovie> RndAniMovie::borrow(int number)
{
    auto movie = PooledDisplay::borrow();
    movie->resetRndAniMovie(number);
    return movie;
}

void RndAniMovie::resetRndAniMovie(int number)
{
    show();
    removeAll();
    const auto words = makeText(QmTFStyle::battle_bigTitle_TF, sayNum("fight_round", number), 3);
    words->setFontSize(Ui::fontSize5());
    addChild(band_ = makeImage("back_wait", NAME, {0, 0, Ui::stageW(), Ui::px(bandHeight)}));
    addChild(words_ = words);
    begunMs_ = rt::App::instance().now();
    onFrame();
}

void RndAniMovie::initEvtFun() { addEventListener(frame, rt::handler(this, &RndAniMovie::onFrame)); }

void RndAniMovie::disposeEvtFun()
{
    removeEventListener(frame, rt::handler(this, &RndAniMovie::onFrame));
    DisplayBase::disposeEvtFun();
}

void RndAniMovie::disposeUiFun()
{
    removeAll();
    band_ = words_ = nullptr;
}

void RndAniMovie::onFrame()
{
    const double left = std::pow(1 - std::min(double(rt::App::instance().now() - begunMs_) / arrivalMs, 1.0), 3);
    const rt::Rect whole{0, 0, Ui::stageW(), Ui::px(bandHeight)};
    band_->setWidth(whole.width * (1 - 0.6 * left));
    centreIn(*band_, whole);
    centreIn(*words_, {-Ui::px(sweep) * left, 0, whole.width, whole.height});
    setAlpha(1 - left);
}

} // namespace game
