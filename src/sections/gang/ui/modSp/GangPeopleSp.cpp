#include "sections/gang/ui/modSp/GangPeopleSp.h"

#include "sections/gang/ui/cmpt/GangMemItem.h"
#include "utils/user/UserData.h"

namespace game {

using Ui = UiBaseConfig;

void GangPeopleSp::makeRows(const rt::Key& group, const GangRowList::StyleOf& styleOf)
{
    rows_ = rt::make<GangRowList>(group, Ui::bottomBarWid(), room() - Ui::verSpace2(), styleOf);
    rows_->setY(Ui::verSpace2());
    addChild(rows_);
}

void GangPeopleSp::stop()
{
    if (rows_) std::exchange(rows_, nullptr)->removeFromParent();
    GangTab::stop();
}

// --- Members

void GangMemListSp::start() { makeRows(NAME, rt::handler(this, &GangMemListSp::styleOf)); }

// He himself first, then by position, then by contribution.
void GangMemListSp::showGang(const Gang& gang)
{
    entries_.clear();
    for (const auto& [uid, member] : gang.memList().entries())
        entries_.push_back({uid.text(), member});
    std::ranges::stable_sort(entries_, {}, [](const Entry& entry) {
        return std::tuple(entry.uid != UserData::uid(), rt::toInt(entry.memObj["type"]),
                          -rt::toInt64(entry.memObj["score"]));
    });
    rows_->show<GangMemItem>(entries_.size(), [&](GangMemItem& row, std::size_t index) {
        row.resetItem(entries_[index].uid, entries_[index].memObj, gangId());
    });
}

int GangMemListSp::styleOf(int index) const
{
    const Entry& entry = entries_[std::size_t(index)];
    return entry.uid == UserData::uid() ? 0 : rt::toInt(entry.memObj["type"]);
}

// --- Applicants

void GangApplySp::showGang(const Gang& gang)
{
    const rt::Value pending = gang.pendingList();
    rows_->show<GangApplyItem>(std::size_t(pending.size()), [&](GangApplyItem& row, std::size_t index) {
        row.resetItem(rt::toText(pending[int(index)]["uid"]));
    });
    if (pending.size() > 0) return nobody_.reset();
    if (nobody_) return;
    nobody_ = NullSign::borrow();
    nobody_->resetNullSign(NullSign::TYPE_NULL_SIGN_NROMAL, Ui::bottomBarWid(), room());
    nobody_->moveTo(Ui::bottomBarWid() / 2, room() / 2);
    addChild(nobody_.ref());
}

} // namespace game
