/*
 * Remembers for each general whether the player has it, so that drawing many cards doesn't search
 * the list each time. The answers are emptied when a general changes or is deleted, and the whole
 * store is dropped at logout, so nothing carries over to the next player.
 */
#include "sections/prop/OwnedGenerals.h"

#include "basic/Logout.h"
#include "basic/component/genpiece/GenPieceCard.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UManual.h"
#include "runtime/value/Random.h"
#include "utils/Notice.h"

namespace game {

namespace {

struct Answers final : rt::Counted
{
    Answers()
    {
        for (const rt::Key& notice : {UGenList::GENERAL_CHANGE, UGenList::GENERAL_DELETE})
            Notice::addEventListener("OwnedGenerals", notice, rt::handler(this, &Answers::forget));
    }
    void forget() { byId.clear(); }

    std::unordered_map<rt::Key, bool> byId;
};

} // namespace

bool isUserHasGen(const rt::Key& genId)
{
    auto& answers = rt::singleton<rt::Ref<Answers>>();
    if (!answers) {
        answers = rt::make<Answers>();
        // Registered together with each new store, so the first question after a logout makes both
        // again.
        atNextLogout(rt::handler(answers.get(), [&answers] { answers = nullptr; }));
    }
    // try_emplace reports whether the id is new, and only then is the list asked; a "no" is
    // remembered just like a "yes".
    const auto [answer, isNew] = answers->byId.try_emplace(genId);
    if (isNew) answer->second = UGenList::instance().isGenIdExist(genId);
    return answer->second;
}

void markOwned(GenPieceCard& card)
{
    const rt::Key& genId = card.genPiece()->genId();
    UManual::instance().isGenActiveById(genId) ? card.setTJSign() : card.unsetTJSign();
    // An owned general's card picks one of two backs at random, so it may differ from one drawing
    // to the next.
    card.setBackState(!isUserHasGen(genId) ? IconCard::PLAIN
                      : rt::randomIndex(2) ? IconCard::FOLDING
                                           : IconCard::FOLDED);
}

} // namespace game
