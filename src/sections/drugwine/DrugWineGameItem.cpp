#include "sections/drugwine/DrugWineGameItem.h"

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double slipHeight = 72, slipGap = 12;
constexpr std::uint32_t onColor = 0xFFF3D9;

} // namespace

void DrugWineGameItem::refresh(const QuizQuestion& question, const rt::Handler<void()>& onPick)
{
    question_ = question;
    onPick_ = onPick;
    selectIndex_ = -1;
    slips_.clear();
    removeAll();

    head_ = GenIcon::borrow();
    head_->resetGenIcon(General::ofId(question.gid), IconBase::SIZE_TYPE5);
    head_->setX((width_ - head_->width()) / 2);
    addChild(head_.ref());

    const auto name = makeText(QmTFStyle::Title_TF1, BINgenCon::getGenName(question.gid));
    const rt::Rect line{0, head_->height(), width_, Ui::px(68)};
    shrinkTo(*name, width_);
    centreIn(*name, line);
    addChild(name);
    for (int i = 0; i < int(question.ziArr.size()); ++i)
        addSlip(i, line.y + line.height + i * Ui::px(slipHeight + slipGap));
}

void DrugWineGameItem::addSlip(int index, double y)
{
    const rt::Rect box{(width_ - head_->width()) / 2, y, head_->width(), Ui::px(slipHeight)};
    const auto slip = makeImage("caizi_slip", module_, box);
    const auto text = makeText(QmTFStyle::Atv_Title, question_.ziArr[std::size_t(index)]);
    centreIn(*text, box);
    addChild(slip);
    addChild(text);
    slips_.emplace_back(slip, text);
    onTap(*slip, module_, rt::textOf("option", index), box, [this, index] { pick(index); });
}

void DrugWineGameItem::pick(int index)
{
    if (selectIndex_ >= 0) return;
    selectIndex_ = index;
    for (std::size_t i = 0; i < slips_.size(); ++i) {
        const auto& [slip, text] = slips_[i];
        const bool isHis = question_.ziArr[i] == question_.zi;
        if (isHis || int(i) == index) {
            slip->setTextureName(isHis ? "caizi_slip_right" : "caizi_slip_wrong");
            text->setColor(onColor);
        } else {
            slip->setAlpha(0.35);
        }
    }
    SoundManager::instance().PlaySound(isRight() ? "sou_caizi_right" : "sou_caizi_wrong");
    onPick_();
}

} // namespace game
