#include "sections/message/MsgPm.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/verifying/Verifying.h"

namespace game {

namespace {

std::string optionsTitle(const std::string& title) { return title.empty() ? say("msgOptionsDefTitle") : title; }
std::string rewardTitle(const std::string& title) { return title.empty() ? say("msgRwdDefTitle") : title; }
std::string priceTitle(const std::string& title) { return title.empty() ? say("msgCostDefTitle") : title; }

// A view of the box's own, since the caller may point his at somebody else while the box waits.
rt::Ref<General> viewOf(const rt::Key& genId, const rt::Ref<General>& general)
{
    if (!general) return General::ofId(genId);
    const auto view = General::getObject(MsgPm::NAME);
    view->resetGeneral(general->id(), general->genObj());
    return view;
}

} // namespace

// --- Texts and buttons

std::string MsgPm::getTextKeyMsg(const rt::Key& textKey) { return say(textKey); }

MsgPm::BtnList MsgPm::getBtnList(const rt::Value& btnList, const Answer& callBackEvtFun)
{
    if (!btnList.isNothing()) QmBtnPm::isBtnsLegal(btnList);
    return {btnList, callBackEvtFun};
}

// --- Who speaks

rt::Key MsgPm::DEF_GEN_ID() { return Verifying::isVerMsgDefGen() ? "g1342" : "g1340"; }

MsgPm::Gen MsgPm::getGen(const rt::Key& genId, const rt::Ref<General>& general, int showType, bool hR, bool hF)
{
    GenFields gen{showType, hR, hF};
    if (showType == GEN_FORCE_ICON || showType == GEN_AUTO_CHOSE_BEST) {
        gen.genId = genId;
        gen.general = viewOf(genId, general);
    }
    if (showType == GEN_FORCE_ICON_URL) gen.iconUrl = genId;
    if (showType == GEN_FORCE_ANI) gen.aniId = genId;
    if (showType == GEN_FORCE_MAP_SCALE) gen.mapMoveKey = genId;
    return share(std::move(gen));
}

// --- Options

MsgPm::Opts MsgPm::optsOf(const rt::Value& texts)
{
    if (texts.size() < 2) throw rt::Error("MsgPm: a choice needs two options at least");
    Opts opts;
    for (int i = 0; !texts[i].isNothing(); ++i)
        opts.options.push_back(rt::toText(texts[i]));
    return opts;
}

MsgPm::Option MsgPm::getSlgOpts(Opts optionsPm, const SingleChange& optionChangeFun, int defOptIndex,
                                const std::string& defOptTitle)
{
    return share(OptionFields{.options = std::move(optionsPm.options),
                              .title = optionsTitle(defOptTitle),
                              .selectIndex = defOptIndex,
                              .optionChangeFun = optionChangeFun});
}

MsgPm::Option MsgPm::getMultiOpts(Opts optionsPm, const MultiChange& optionChangeFun, int minSltNum, int maxSltNum,
                                  const std::string& defOptTitle, bool autoWrap)
{
    return share(OptionFields{.options = std::move(optionsPm.options),
                              .title = optionsTitle(defOptTitle),
                              .multi = true,
                              .multiChangeFun = optionChangeFun,
                              .minSltNum = minSltNum,
                              .maxSltNum = maxSltNum,
                              .autoWrap = autoWrap});
}

// --- Rewards and costs

MsgPm::Rwd MsgPm::getIndexRwd(const rt::Key& rwdId, const std::string& rwdTitle)
{
    const rt::Value list = ConRwdListBase::instance().getPreViewRwdList(rwdId);
    return share(RwdFields{TYPE_INDEX_RC, rewardTitle(rwdTitle), list, rwdId});
}

MsgPm::Rwd MsgPm::getCustRwd(const rt::Value& rwdArr, const std::string& rwdTitle)
{
    return share(RwdFields{TYPE_CUST_RC, rewardTitle(rwdTitle), GRwdCost::getPmVecClone(rwdArr)});
}

MsgPm::Cost MsgPm::getIndexCost(const rt::Key& costId, const std::string& costTitle)
{
    const rt::Value list = ConRwdListBase::instance().getRealRwdList(costId);
    return share(CostFields{TYPE_INDEX_RC, priceTitle(costTitle), list, costId});
}

MsgPm::Cost MsgPm::getCustCost(const rt::Value& costArr, const std::string& costTitle)
{
    return share(CostFields{TYPE_CUST_RC, priceTitle(costTitle), GRwdCost::getPmVecClone(costArr)});
}

} // namespace game
