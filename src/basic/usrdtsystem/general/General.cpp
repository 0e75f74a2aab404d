/*
 * Ties a pooled view to one general's record and answers questions about him. resetGeneral() binds
 * the view, drops what was worked out for somebody else and, once an area is known, starts
 * watching the store of generals. onGenerals() then picks out the changes that concern him and
 * passes them on to those who watch the view. City, lord and chief are looked up by key at each
 * question, and disposeFun() empties the view for its next user.
 */
#include "basic/usrdtsystem/general/General.h"

#include "basic/LocalResPath.h"
#include "basic/shells/GeneralShell.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "utils/resource/Resources.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key idKey{"id"}, cfgKey{"cfg"};

// The member pointer chooses the office. Holder and general are compared by key, since they may be
// different views of the same man; without a city or a holder the answer is false.
bool holdsOffice(const General& general, rt::Ref<General> (CitySec::*holderOf)() const)
{
    const auto city = general.city();
    const auto holder = city ? (city->citySec().*holderOf)() : nullptr;
    return holder && holder->genKey() == general.genKey();
}

} // namespace

const rules::GeneralRecord& GenExtBase::genObj() const { return general_.genObj(); }

Value GenExtBase::genCfg() const { return general_.genCfg(); }

// The qualification matters: a plain now() would find this method and call itself without end.
std::int64_t GenExtBase::now() { return game::now(); }

// --- Binding

const rt::ClassInfo& General::classInfo()
{
    static const auto info = rt::describe<General>("General", UDtBase::classInfo())
                                 .property("id", &General::id)
                                 .property("name", &General::name)
                                 .property("xing", &General::xing)
                                 .property("ming", &General::ming)
                                 .property("zi", &General::zi)
                                 .property("sex", &General::sex)
                                 .property("roleType", &General::roleType)
                                 .property("ageType", &General::ageType)
                                 .property("quality", &General::quality)
                                 .property("kingSign", &General::kingSign);
    return info;
}

rt::Ref<General> General::ofId(const Key& genId)
{
    if (!conGenBase->isGenLegal(genId)) return nullptr;
    const auto view = getObject(NAME);
    // Without an area the view does not start to watch the store.
    view->resetGeneral(genId);
    return view;
}

void General::resetGeneral(const Key& id, const Value& genObj, const Key& genKey, const Key& area,
                           const std::string& masterId)
{
    const Key realId = genObj[idKey].isNothing() ? id : keyOf(genObj[idKey]);
    // Must compare before the fields below are overwritten. A newer record of the same general
    // keeps his star general and the bonus from him.
    if (realId != id_ || genKey != genKey_ || area != area_ || masterId != masterId_) forgetGeneral();
    // Needs the old masterId_ too; the key is made again only for another owner or when there is
    // none yet.
    if (masterId != masterId_ || !ownerKey_) ownerKey_ = ConKingdomKey::getGenURKey(masterId);
    id_ = realId;
    genObj_ = genObj.orElse(nullptr);
    genKey_ = genKey;
    area_ = area;
    masterId_ = masterId;
    genStatus_.reckonAnew(); // whoever shows a record of his own may have changed it
    init();
    // The flag is raised only when there is an area, so a view can be bound without one first and
    // watch later, yet resets in a row register the handler once.
    if (area && !std::exchange(isWatching_, true)) watch(UGenList::instance(), rt::handler(this, &General::onGenerals));
}

void General::forgetGeneral()
{
    startGen_ = {};
    genStatus_.forget();
    genEquList_.forget();
}

void General::disposeFun()
{
    forgetGeneral();
    id_ = genKey_ = area_ = ownerKey_ = {};
    masterId_.clear();
    genObj_ = Value(nullptr);
    notes_ = {};
    // Lets the next binding with an area register the handler again.
    isWatching_ = false;
    PooledView::disposeFun();
}

void General::onGenerals(const DataChange& change)
{
    // A change without a subKey concerns all generals of the owner, so it counts as his.
    const bool isAboutHim = change.subKey == genKey_ || !change.subKey;
    if (!isAboutHim || change.childKey != ownerKey_ || change.area != area_) return;
    // Once his record is gone from the store, nobody is told through this view.
    if (uGenBase->getGenObj(area_, masterId_, genKey_).isNull()) return;
    // Equipment is refreshed first, so that listeners who ask for it find it up to date.
    genEquList_.doGenRefresh();
    dispatchDtChangedEvt(change);
}

// --- Who and whose he is

Value General::genCfg() const { return conGenBase->getGenCfg(id_, genObj_[cfgKey]); }

// An empty owner never counts as the player, even if the player's own id is empty.
bool General::isUsrMaster() const { return !masterId_.empty() && masterId_ == UserData::uid(); }

// A lord's own key is his id.
rt::Ref<General> General::masterGen() const
{
    // The lord is sought under pveKey(), whatever area this view belongs to.
    return isUsrMaster() ? nullptr : uGenBase->getGeneral(NAME, UserData::pveKey(), masterId_, masterId_);
}

std::string General::masterName() const
{
    if (isUsrMaster()) return uIdentityBase->getUsrNickName();
    const auto master = masterGen();
    return master ? master->name() : "";
}

std::string General::name() const
{
    // A falsy "reName" gives way to the record's "name"; the table is asked only when that is
    // missing too.
    const Value given = genObj_["reName"].orFalsy(genObj_["name"]);
    return given.isNothing() ? nameFromCfg() : rt::toText(given);
}

std::string General::fullNameXMZ() const
{
    return reName().empty() ? conGenBase->getGenFullNameXMZ(id_, genCfg()) : reName();
}

// --- Pictures

bool General::hasHalfBody() const { return Resources::hasData(halfBodyUrl()) || GeneralShell::hasAniKey(iconId()); }

std::string General::nameUrl() const { return LocalResPath::getGenNamePath(id_.text()); }

// Only the first "g" is replaced: "g12" becomes "gn12".
std::string General::nameAniKey() const { return rt::replaceFirst(id_.text(), "g", "gn"); }

std::string General::moduleUrl() const { return LocalResPath::getGenModelPath(modelId()); }

// --- His city

rt::Ref<City> General::city() const { return uCityBase->getCity(area_, cityKey()); }

bool General::isAgricSec() const { return holdsOffice(*this, &CitySec::getAgricSec); }

bool General::isBizSec() const { return holdsOffice(*this, &CitySec::getBizSec); }

bool General::isMedicSec() const { return holdsOffice(*this, &CitySec::getMedicGen); }

bool General::isStarSec() const { return holdsOffice(*this, &CitySec::getStarGen); }

bool General::isAdviserSec() const { return holdsOffice(*this, &CitySec::getAdviserGen); }

int General::oH() const
{
    // The medic counts only in a city that can be found. The present time goes in as well, so the
    // result is not one to keep.
    const auto home = city();
    return rules::conditionOf(genObj_, home && home->citySec().getMedicGen(), gTimerBase->getTimeStamp());
}

// --- Other generals

Key General::chiefKey() const
{
    const Key key = genObj_.chief();
    const rules::GeneralRecord chief = uGenBase->getGenObj(area_, masterId_, key);
    // The null check comes first; a chief who is missing or in another city gives an empty key.
    return !chief.isNull() && chief.city() == cityKey() ? key : Key();
}

void General::setStartGen(const rt::Ref<General>& star)
{
    // Stored first because rfStarGeneral() reads it back. The reference is weak, so the caller
    // must hold the star's view; a null star clears the bonus.
    startGen_ = star;
    genStatus_.rfStarGeneral();
}

// --- What can be done with him

bool General::canFightMove() const
{
    return !genTask_.isExecuting() && !isAgricSec() && !isBizSec() && !isMedicSec() && !isStarSec() && !isAdviserSec();
}

bool General::isBioFighting() const
{
    return area_ == UserData::pveKey() && UBattle::instance().isGenBioFighting(genKey_);
}

bool General::canDes() const
{
    const auto isInTheWay = [&](const Key& cell) {
        // A piece in the sword cell does not stand in the way; one in any other listed cell does.
        return cell != GenEquList::GEN_CELL_SWORD && genEquList_.isCellEquExist(cell);
    };
    return std::ranges::none_of(GenEquList::TOTAL_EQU_CELL_LIST, isInTheWay) && !genAsstList_.isAsstExist();
}

bool General::canQltDes() const
{
    // This one id passes whatever the table says of its quality.
    return id_.text() == ConGenBase::CUST_CR_KING_ID || conGenBase->isGenDestroyQltLegal(id_, genCfg());
}

bool General::canMedic() const { return rules::canHeal(genObj_); }

void General::setCacheKeyVal(const Key& key, const Value& value)
{
    // The record is made at the first note; notes stay until disposeFun(), also across a reset.
    if (!notes_.isRecord()) notes_ = rt::record();
    notes_.set(key, value);
}

} // namespace game
