/*
 * Joins the tables, which say what a biography and its battles are, with the store, which knows
 * how far the player has come. Names, locks and progress are asked for on each call; only the
 * views of generals and battles are kept, from the first request until disposeFun(). A Biography
 * also listens to the store and passes on what concerns its own record. BioSltTerm tells which
 * biographies match a main type and puts a list of them in order.
 */
#include "basic/usrdtsystem/biography/Biography.h"

#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const ConBiographyBase& table() { return ConBiographyBase::instance(); }

UBiography& store() { return UBiography::instance(); }

} // namespace

// --- A battle

BiographyBattle::BiographyBattle() = default;
BiographyBattle::~BiographyBattle() = default;

void BiographyBattle::resetBiographyBattle(const Key& batId)
{
    clear();
    id_ = batId;
    init();
}

void BiographyBattle::disposeFun()
{
    generals_.clear();
    PooledView::disposeFun();
}

std::string BiographyBattle::name() const { return rules::textOrEmpty(table().getBattleCfg(id_)["name"]); }

bool BiographyBattle::locked() const { return table().isBattleLocked(id_); }

bool BiographyBattle::isComplete() const { return store().isBioBattleComplete(id_); }

bool BiographyBattle::isKingFtComplete() const { return store().isBioBattleKingFtComplete(id_); }

std::vector<Key> BiographyBattle::fixedGenArr() const
{
    std::vector<Key> ids;
    for (const Value id : table().getBattleFixedGen(id_).items())
        ids.push_back(rules::keyOf(id));
    return ids;
}

// The king general may be made, or made anew, while this view lives.
const std::vector<rt::Ref<General>>& BiographyBattle::fixedGenVec()
{
    const auto ids = fixedGenArr();
    generals_.resize(ids.size());
    for (std::size_t i = 0; i < ids.size(); ++i) {
        // The king is looked up on each call and replaces whatever stands in his place; the others
        // are made once. Until he exists, his place is filled by a view made from the id alone.
        const auto king =
            ids[i].text() == rules::customKingId ? MissConditionFun::instance().getPveKeyIdGeneral(ids[i]) : nullptr;
        if (king)
            generals_[i] = king;
        else if (!generals_[i])
            generals_[i] = General::ofId(ids[i]);
    }
    return generals_;
}

// --- A biography

void Biography::resetBiography(const Key& bioId)
{
    clear();
    id_ = bioId;
    init();
}

void Biography::initEvtFun()
{
    PooledView::initEvtFun();
    watch(store(), rt::handler(this, &Biography::onBiographies));
}

void Biography::disposeFun()
{
    battles_.clear();
    PooledView::disposeFun();
}

void Biography::onBiographies(const DataChange& change)
{
    // The store announces changes of other biographies too; those without this id under "bioRd"
    // end here.
    if (change.value[UBiography::bioSaveKey]["bioRd"].has(id_)) dispatchDtChangedEvt(change);
}

Value Biography::bioCfg() const { return table().getBioCfg(id_); }

Value Biography::bioObj() const { return store().getBioObj(id_).orElse(rt::record()); }

std::string Biography::name() const { return table().getBioName(id_); }

int Biography::pow() const { return rt::toInt(bioCfg()["pow"]); }

bool Biography::locked() const { return table().isBioLocked(id_); }

std::string Biography::bioBkTextureKey() const { return table().getBioBkTextureKey(id_); }

Value Biography::releatedBatIdArr() const { return table().getBioReleatedId(id_); }

const std::vector<rt::Ref<BiographyBattle>>& Biography::bioBatVec()
{
    // Locks are weighed only while the list is filled, so a battle that opens later keeps its
    // place until the list is emptied. An empty list is read anew on each call.
    if (!battles_.empty()) return battles_;
    for (const Value id : releatedBatIdArr().items())
        battles_.push_back(store().getBiographyBattle(NAME, rules::keyOf(id)));
    std::ranges::stable_partition(battles_, [](const auto& battle) { return !battle->locked(); });
    return battles_;
}

int Biography::getRelatedBatNum() const { return store().progressOf(id_).totalNum; }

int Biography::getCompBatNum() const { return store().progressOf(id_).finishNum; }

// --- Choosing

void BioSltTerm::take(const BioSltTerm& later)
{
    // NONE means that a term says nothing, so it leaves the earlier word alone: main type 2
    // followed by SORT_DEFAULT gives both, main type 2 followed by main type 3 gives 3.
    if (later.mainType != NONE) mainType = later.mainType;
    if (later.sortType != NONE) sortType = later.sortType;
}

bool BioSltTerm::isBioMatchSltTerm(const Key& bioId, const Value&) const
{
    return mainType == NONE || table().getBioMainType(bioId) == mainType;
}

std::vector<rt::Ref<Biography>> BioSltTerm::getSortedVec(std::vector<rt::Ref<Biography>> bios, int sortType)
{
    const auto place = [](const rt::Ref<Biography>& bio) {
        // An open biography of rank 5 gives (false, 5) and precedes a locked one of rank 1 with
        // (true, 1). Ids compare as text, so "10" comes before "9".
        return std::tuple(bio->locked(), bio->pow(), bio->id().text());
    };
    if (sortType == SORT_DEFAULT) std::ranges::sort(bios, {}, place);
    return bios;
}

} // namespace game
