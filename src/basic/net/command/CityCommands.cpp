/*
 * Turns calls about cities and about the shared world into commands; none waits for a result, and
 * the server's word comes later as a push. The city requests, but for checkCityGenIllegal(), share
 * the number DO_CITY_ACTION and are told apart by "type". Those of the shared world go to
 * UserData::pvpKey() under DO_PVP_ACTION, either through sendPvp() or with a record of their own.
 * No state is kept here.
 */
#include "basic/net/command/CityCommands.h"

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"

namespace game {

using rt::Key;
using rt::Value;

// --- Cities

void DoCityAction::removeCityPlunder(const Key& cityArea, const Key& cityKey)
{
    // Goes to the shared world whatever cityArea is. The area travels only as a parameter, while
    // the requests below that take a cityArea are also sent to it.
    sendTo(UserData::pvpKey(), NetCCmdType::DO_CITY_ACTION,
           {{"cityArea", cityArea}, {"cityKey", cityKey}, {"type", REMOVE_CITY_PLUNDER}});
}

void DoCityAction::setCityFightScene(const Key& cityArea, const Key& cityKey, const Value& rolesArr, const Value& scene,
                                     const std::string& masterId)
{
    sendTo(cityArea, NetCCmdType::DO_CITY_ACTION,
           {{"cityArea", cityArea},
            {"cityKey", cityKey},
            {"type", SET_CITY_FIGHT_SCENE},
            {"masterId", masterId},
            {"rolesArr", rolesArr},
            {"scene", scene}});
}

void DoCityAction::setPvpCityName(const Key& cityArea, const Key& cityKey, const std::string& name)
{
    sendTo(cityArea, NetCCmdType::DO_CITY_ACTION,
           {{"cityArea", cityArea}, {"cityKey", cityKey}, {"type", CITY_PVP_CHANGE_NAME}, {"name", name}});
}

// Every request of this number names a city; this one always the first that he attacks.
void DoCityAction::getCityPowRecommend()
{
    sendHome(NetCCmdType::DO_CITY_ACTION,
             {{"type", CITY_POW_RECOMMEND}, {"cityArea", UserData::pveKey()}, {"cityKey", "cC4_6"}});
}

void DoCityAction::checkCityGenIllegal(const Key& cityArea, const Key& cityKey, const std::string& masterId)
{
    // This check has a command number of its own, so no "type" goes along, and the city is named
    // "cityId" instead of "cityKey".
    sendTo(cityArea, NetCCmdType::CITY_GEN_CHECK, {{"cityId", cityKey}, {"masterId", masterId}});
}

void DoCityAction::checkCityLv(const Key& cityArea, const Key& cityKey)
{
    sendTo(cityArea, NetCCmdType::DO_CITY_ACTION,
           {{"type", CITY_LV_CHECK}, {"cityArea", cityArea}, {"cityKey", cityKey}});
}

// --- The shared world

namespace {

// Both keys go along with every type, so getPvpLogs() sends them too, without content. An empty
// key is replaced by an empty Value, which is how a post without a general is sent.
void sendPvp(DoPvpAction::Type type, const Key& cityKey = {}, const Key& genKey = {})
{
    sendTo(UserData::pvpKey(), NetCCmdType::DO_PVP_ACTION,
           {{"type", type}, {"cityKey", Value(cityKey).orFalsy({})}, {"genKey", Value(genKey).orFalsy({})}});
}

} // namespace

void DoPvpAction::getPvpLogs() { sendPvp(WAR_LOG); }
void DoPvpAction::clearFightMZTs() { sendPvp(END_TRUCE); }
// Sends nothing: the length is read from the client's own ConPvpBase.
int DoPvpAction::getMianZhanTimes() { return ConPvpBase::instance().getMianZhanTime(); }
void DoPvpAction::setMedicGen(const Key& cityKey, const Key& genKey) { sendPvp(SET_MEDIC, cityKey, genKey); }
void DoPvpAction::setStarGen(const Key& cityKey, const Key& genKey) { sendPvp(SET_STAR, cityKey, genKey); }
void DoPvpAction::setAdviserGen(const Key& cityKey, const Key& genKey) { sendPvp(SET_ADVISER, cityKey, genKey); }

void DoPvpAction::sendIn(const rt::Key& cityKey, const rt::Value& genKeys)
{
    // Several generals travel as a list under "gids", for which sendPvp() with its single "genKey"
    // has no place.
    sendTo(UserData::pvpKey(), NetCCmdType::DO_PVP_ACTION,
           {{"type", int(SEND_IN)}, {"cityKey", cityKey}, {"gids", genKeys}});
}

void DoPvpAction::bringHome(const rt::Value& genKeys)
{
    sendTo(UserData::pvpKey(), NetCCmdType::DO_PVP_ACTION, {{"type", int(BRING_HOME)}, {"gids", genKeys}});
}

void DoPvpAction::declareWar(const rt::Key& cityKey)
{
    sendTo(UserData::pvpKey(), NetCCmdType::DO_PVP_ACTION, {{"type", int(DECLARE_WAR)}, {"cityKey", cityKey}});
}

} // namespace game
