#include "basic/usrdtsystem/UManual.h"

#include "BaseFun.h"
#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConManual.h"
#include "basic/usrdtsystem/rules/Recruiting.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

Value entries() { return UsrDtSystem::instance().data7()["manual"]["general"]["rd"]; }

// A category {star, sex, qlt} takes lords, those of a sex, or else the other men of a quality. Whom two of its rules
// take stands there twice.
int placesIn(const Value& category, const Value& general)
{
    const bool isLord = general["kingSign"].truthy();
    const int sex = rt::toInt(general["sex"]);
    const int asLord = !category["star"].isNothing() && isLord;
    if (!category["sex"].isNothing()) return asLord + (sex == rt::toInt(category["sex"]));
    const bool hasQuality = !category["qlt"].isNothing() && rt::toInt(general["quality"]) == rt::toInt(category["qlt"]);
    return asLord + (hasQuality && sex != 1 && !isLord);
}

UManual::Page pageOf(const Value& category)
{
    const Value leftOut = ConManual::instance().getSpecialGenList();
    UManual::Page page;
    for (const auto& [id, mark] : BINgenCon::getKeysObj().entries()) {
        const Value general = clientTables().general(id);
        if (!general.isRecord() || BaseFun::indexOf(leftOut, id) >= 0) continue;
        for (int i = placesIn(category, general); i > 0; --i)
            page.push_back(General::ofId(id));
    }
    return GenSltTerm::getSortedGenVec(page, GenSltTerm::SORT_TYPE_NAME);
}

} // namespace

UManual::UManual() = default;
UManual::~UManual() = default;

UManual& UManual::instance() { return rt::singleton<UManual>(); }

// --- Entries

bool UManual::isGenActive(const General& general) const { return isGenActiveById(general.id()); }

bool UManual::isGenActiveById(const Key& genId) const { return entries()[genId]["state"] == 1; }

bool UManual::canActive(const General& general)
{
    if (!best_) findBest();
    const auto best = best_->find(general.id());
    return !isGenActive(general) && best != best_->end() && best->second.star >= ACTIVE_GRADE &&
           best->second.periodIndex >= ACTIVE_PERIOD;
}

void UManual::findBest()
{
    best_.emplace();
    for (const GenSltTerm& own : {GenSltTerm::getPveUsrKingdom(), GenSltTerm::getPvpUsrKingdom()})
        for (const auto& general : uGenBase->getGenVecMatchTerm(NAME, own)) {
            Best& best = (*best_)[general->id()];
            best.star = std::max(best.star, general->grade());
            best.periodIndex = std::max(best.periodIndex, general->genPeriod().periodIndex());
        }
}

int UManual::todayActiveNum() const { return int(uAny->getDayAny("tujian_activeNum")); }

int UManual::tujianActivedNum() const { return entries().size(); }

int UManual::tujianMaxNum()
{
    std::size_t count = 0;
    for (const Page& page : getMainGenList())
        count += page.size();
    return int(count);
}

int UManual::genMaxLimit() const { return rules::placesByHandbook(clientTables(), tujianActivedNum()); }

// --- Pages

const std::vector<UManual::Page>& UManual::getMainGenList(bool isRefresh)
{
    if (isRefresh) disposeGenDataArr();
    if (pages_) return *pages_;
    pages_.emplace();
    for (const Value category : ConManual::instance().getManualList().items())
        pages_->push_back(pageOf(category));
    return *pages_;
}

void UManual::disposeGenDataArr() { pages_.reset(); }

// The next player has other generals.
void UManual::disposeFun()
{
    disposeData();
    UDtBase::disposeFun();
}

} // namespace game
