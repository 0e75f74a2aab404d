/*
 * Reads the activity records inside the main block, tells subscribers when they change, and turns
 * single fields into a short number text or a yes or no.
 */
#include "basic/usrdtsystem/UAtvList.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"

namespace game {

void UAtvList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

rt::Value UAtvList::getUsrAtvObj(const rt::Key& atvId) const
{
    const rt::Value main = mainBlock();
    // Without a main block the caller gets a detached empty record, so indexing the result works
    // either way.
    return main.isRecord() ? main.ensure("atvList", atvId) : rt::record();
}

std::string UAtvList::getUsrAtvValueByKeyNum(const rt::Key& atvId, const rt::Key& key) const
{
    return ConAtvPubBase::inShort(getUsrAtvValueByKey(atvId, key).orElse(0));
}

bool UAtvList::isLingquGen(const rt::Key& genId) const
{
    return rt::toInt(getUsrAtvValueByKey("jiemeiguiyuan", rt::textOf(genId, "Lingqu"))) == 1;
}

} // namespace game
