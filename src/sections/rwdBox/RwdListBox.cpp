#include "sections/rwdBox/RwdListBox.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "core/Sections.h"
#include "sections/rwdBox/GeneralComposeMovieWindow.h"
#include "sections/rwdBox/LevelUpGetMovieWindow.h"
#include "sections/rwdBox/RwdListWindow.h"
#include "utils/Log.h"

namespace game {

namespace {

rt::Value withHandler(const rt::Value& param, const RwdListBox::Closed& handler)
{
    if (handler) param.set("handler", rt::Function(rt::handler(&RwdListBox::instance(), [handler] { handler(); })));
    return param;
}

rt::Ref<General> newGeneralOf(const rt::Value& param)
{
    const auto key = [&](const char* field) { return rt::Key(rt::toText(param[field].orElse(""))); };
    const auto own = UGenList::instance().getMyGeneral(RwdListBox::NAME, key("gid"));
    return own ? own : General::ofId(key("constGid"));
}

} // namespace

RwdListBox::RwdListBox() : Section(NAME) {}

RwdListBox::~RwdListBox() = default;

// --- Parameters

rt::Value RwdListBox::createParamForReward(const rt::Value& propArr, const std::optional<std::string>& extInfo,
                                           const Closed& handler, int winIndex)
{
    const std::string info = extInfo ? *extInfo : say("reward_get_genHuode");
    return withHandler(
        rt::record({{"showType", REWARD_PROP}, {"propArr", propArr}, {"rwdInfo", info}, {"winIndex", winIndex}}),
        handler);
}

rt::Value RwdListBox::createParamForLevelUp(const rt::Key& type, const std::string& msg, const rt::Value& extPar)
{
    const auto param = rt::record({{"showType", REWARD_LEVELUP}, {"type", type.text()}, {"msg", msg}});
    if (!extPar.isNothing()) param.set("extPar", extPar);
    return param;
}

rt::Value RwdListBox::createParamForTujianGet(const rt::Key& type, const std::string& msg,
                                              const rt::Ref<General>& general, int nowTujianNum)
{
    return rt::record({{"showType", TUJIAN_ACTIVE},
                       {"type", type.text()},
                       {"msg", msg},
                       {"general", general},
                       {"nowTujianNum", nowTujianNum}});
}

rt::Value RwdListBox::createParamBioComplete(const rt::Key& type, const std::string& msg,
                                             const rt::Ref<General>& general, const Closed& handler)
{
    return withHandler(createParamForTujianGet(type, msg, general), handler);
}

rt::Value RwdListBox::createParamForGeneral(const rt::Key& gid, int num, const rt::Key& constGid)
{
    return rt::record({{"showType", REWARD_GENERAL}, {"gid", gid.text()}, {"constGid", constGid.text()}, {"num", num}});
}

// --- Opening

bool RwdListBox::isExcuteEnable() { return Sections::nearActSection() && !Sections::getSectionFromSecList(NAME); }

bool RwdListBox::reset(const rt::Value& actPar)
{
    if (window_ && mark_.isOn(actPar)) return true; // it is uncovered
    stop(false);
    window_ = getRwdWindow(actPar);
    if (!window_) {
        Log::save(NAME, "nothing to show for the type \"" + rt::toText(actPar["showType"]) + "\"");
        return false;
    }
    curType_ = rt::toText(actPar["showType"]);
    topSprite()->addChild(window_);
    Sections::tryDispatchEvt();
    return true;
}

rt::Ref<RwdWindow> RwdListBox::getRwdWindow(const rt::Value& actPar)
{
    const rt::Value type = actPar["showType"];
    const Closed confirmed = rt::handler(this, &RwdListBox::close);
    if (type == REWARD_PROP) return rt::make<RwdListWindow>(actPar, confirmed);
    if (type == REWARD_LEVELUP || type == TUJIAN_ACTIVE) return rt::make<LevelUpGetMovieWindow>(actPar, confirmed);
    const auto general = type == REWARD_GENERAL ? newGeneralOf(actPar) : nullptr;
    if (!general) return {};
    return rt::make<GeneralComposeMovieWindow>(topView3D(), *bottomSprite(), general, confirmed);
}

bool RwdListBox::dormant(const rt::Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::PRIZE) && mark_.put(sectionSwitch());
}

// --- Closing

bool RwdListBox::tryDoEscapeEvtFun()
{
    close();
    return true;
}

void RwdListBox::close()
{
    const rt::Function handler = sectionSwitch()["handler"].function();
    Sections::hide(NAME, NAME);
    handler({});
}

void RwdListBox::stop(bool)
{
    if (window_) std::exchange(window_, nullptr)->dispose();
    curType_.clear();
    mark_.clear();
}

// --- A new general has the whole stage for himself.

ScreenType RwdListBox::screenType() const { return curType_ == REWARD_GENERAL ? ScreenType::FULL : ScreenType::HALF; }

TopBarType::Word RwdListBox::getTopBarValue() const
{
    return curType_ == REWARD_GENERAL ? TopBarType::NONE : TopBarType::HAS_NO_EFFECT;
}

BotBarType::Word RwdListBox::getBottomBarValue() const
{
    return curType_ == REWARD_GENERAL ? BotBarType::NONE : BotBarType::HAS_NO_EFFECT;
}

} // namespace game
