#include "sections/gang/ui/modSp/GangTab.h"

#include "basic/usrdtsystem/UGang.h"

namespace game {

void GangTab::show(const rt::Key& gangId, double scrollStY)
{
    if (gangId == gangId_) return;
    const bool isFirst = !std::exchange(gangId_, gangId);
    room_ = UiBaseConfig::bottomY1() - scrollStY;
    if (isFirst) {
        follow(name_, rt::handler(this, &GangTab::refresh));
        start();
    }
    refresh();
}

void GangTab::stop()
{
    endSubscriptions();
    removeFromParent();
}

void GangTab::refresh()
{
    if (const auto gang = GGangList::instance().getGangDt(gangId_)) showGang(*gang);
}

bool GangTab::isOwn() const { return gangId_.text() == UGang::instance().gangId(); }

} // namespace game
