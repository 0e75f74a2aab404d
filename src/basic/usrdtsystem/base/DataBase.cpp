/*
 * Guards the hooks of start and stop with flags that are switched before a hook runs, so a
 * repeated or nested init() or clear() does nothing.
 */
#include "basic/usrdtsystem/base/DataBase.h"

namespace game {

const rt::ClassInfo& DataBase::classInfo()
{
    static const auto info = rt::describe<DataBase>("DataBase").property("running", &DataBase::running);
    return info;
}

void DataBase::init()
{
    if (!std::exchange(running_, true)) initFun();
}

void DataBase::clear()
{
    if (std::exchange(running_, false)) disposeFun();
}

void DataBase::initFun()
{
    if (!std::exchange(evtExist_, true)) initEvtFun();
}

void DataBase::disposeFun()
{
    // Subscriptions end before disposeEvtFun() of the subclass runs.
    endSubscriptions();
    if (std::exchange(evtExist_, false)) disposeEvtFun();
}

} // namespace game
