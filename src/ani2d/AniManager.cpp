#include "ani2d/AniManager.h"

#include "basic/verifying/Verifying.h"
#include "utils/DelayCall.h"

namespace game {

namespace {

// On review servers these animations have another version: "replace_" and the key.
constexpr std::string_view replaced[]{
    "diwen",
    "zhaoxian_1",
    "zhaoxian_2",
    "zhaoxian_3",
    "jiudan_danlu",
    "jiudan_jiufang",
    "shangdian_beibao",
    "shangdian_suipian",
    "liandan",
    "banghui_chengyuan",
    "banghui_chuangjian",
    "banghui_jiaru",
    "niangjiu",
    "qiuxian",
    "sangu",
    "weicai",
    "prop_get",
    "jiazaizhong",
    "banghui_liebiao",
    "banghui_xingxi",
};

class Pass : public rt::Counted
{
public:
    static Pass& instance() { return rt::singleton<Pass>(); }
    void onFrame() { playing.call(); }

    rt::Subscribers<> playing{AniManager::NAME}; // an animation that is gone leaves the list by itself
};

rt::Ref<Ani> play(const rt::Key& aniKey, const AniParam& param, bool isAutoDispose)
{
    const auto ani = rt::make<Ani>(aniKey, AniResource::getAniData(aniKey), param, isAutoDispose);
    Pass::instance().playing.add(rt::handler(ani.get(), &Ani::onFrame));
    return ani;
}

} // namespace

void AniManager::init()
{
    AniResource::initTextureAtlas();
    DelayCall::addFrameEvtFun(NAME, rt::function(&Pass::instance(), &Pass::onFrame));
}

rt::Ref<Ani> AniManager::playAni(const rt::Key& aniKey, const AniParam& param, bool isAutoDispose)
{
    const bool isReplaced = Verifying::isVerAni() && std::ranges::find(replaced, aniKey.text()) != std::end(replaced);
    return play(isReplaced ? rt::Key("replace_" + aniKey.text()) : aniKey, param, isAutoDispose);
}

rt::Ref<Ani> AniManager::aniShow(const rt::Key& aniKey, const rt::Ref<rt::Node2D>& display)
{
    return play(aniKey, display, true);
}

void AniManager::disposeAni(const rt::Ref<Ani>& ani)
{
    if (ani) ani->dispose();
}

} // namespace game
