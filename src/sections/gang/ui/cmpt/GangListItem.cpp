#include "sections/gang/ui/cmpt/GangListItem.h"

#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/UGang.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// The columns of all rows, as wide as the longest name and count.
double nameWidth() { return 6 * Ui::fontSize1(); }
double countWidth() { return 3 * Ui::fontSize1(); }

} // namespace

GangListItem::GangListItem() : name_(makeText(QmTFStyle::Gang_ListTF, "")), count_(makeText(QmTFStyle::Gang_ListTF, ""))
{
    addChild(icon_.ref());
    addChild(level_.ref());
    addChild(name_);
    addChild(count_);
}

void GangListItem::resetData(const Gang& gang)
{
    setOwn(gang.gangId().text() == UGang::instance().gangId());
    if (gangId_ == gang.gangId().text() && timeStamp_ == gang.timeStamp()) return;
    gangId_ = gang.gangId().text();
    timeStamp_ = gang.timeStamp();

    const rt::Rect row = folded();
    const auto put = [&](rt::Node2D& node, double x) { node.moveTo(x, (row.height - node.height()) / 2); };
    icon_->resetGangIcon(gang.icon(), GangIcon::SMALL);
    put(*icon_, Ui::leftGap3() + Ui::leftGap4()); // clear of the notched corners
    level_->resetIconLvSign(gang.level() + 1);
    level_->moveTo(icon_->x() + icon_->width() + level_->width() / 2,
                   row.height / 2 + level_->height() * (std::sqrt(0.5) - 0.5));

    const double left = level_->x() + level_->width() / 2, right = row.width - Ui::leftGap2();
    const double gap = (right - countWidth() - left - 2 * nameWidth()) / 3;
    name_->setText(gang.gangName());
    put(*name_, left + gap);
    count_->setText(rt::textOf(gang.curNum(), "/", gang.maxNum()));
    put(*count_, right - count_->width());

    master_.reset();
    if (gang.masterID().empty()) return;
    master_ = PName::borrow();
    master_->resetPlayerName(gang.masterID(), PName::STYLE_GANG_LIST_BAR_NAME);
    put(*master_, name_->x() + nameWidth() + gap);
    addChild(master_.ref());
}

std::vector<GangRow::Action> GangListItem::actions()
{
    const auto action = [this](const char* label, const char* text) {
        return Action{label, text,
                      rt::handler(this, [this, label] { rt::Handler{callBackFun}(label, std::string(gangId_)); })};
    };
    std::vector<Action> all{action("detail", "btn_detail")};
    if (gangId_ != UGang::instance().gangId() && UGang::instance().isGangMaster())
        all.push_back(action("join", "btn_join"));
    else if (GGangList::instance().judgePow(GGangList::APPLYPOW, gangId_))
        all.push_back(action("apply", "btn_Apply"));
    return all;
}

} // namespace game
