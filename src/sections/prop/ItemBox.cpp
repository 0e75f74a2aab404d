#include "sections/prop/ItemBox.h"

#include "basic/component/general/GenStatusList.h"
#include "basic/component/prop/EquStatusList.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/UPropList.h"

namespace game {

bool ItemBox::dormant(const rt::Key&)
{
    stepAside();
    return true;
}

void ItemBox::runCurModFun()
{
    topSprite()->setVisible(true);
    redraw();
}

rt::Value ItemBox::cancelAnd(const rt::Key& textKey, std::string_view tag) const
{
    return QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), button(QmBtnPm::COLOR_RED, Languages::getLanguage(textKey), tag));
}

// --- What several of them show

std::string ItemBox::field(const rt::Key& nameKey, const std::string& value)
{
    return Languages::getLanguage(nameKey) + "：" + value;
}

void ItemBox::addKind(GenSheet& sheet, const Prop& piece)
{
    const rt::Key quality = rt::textOf("propDetail_qltName", piece.quality());
    sheet.text(field("propDetail_type", piece.equTypeName() + "（" + Languages::getLanguage(quality) + "）"));
}

void ItemBox::addStock(GenSheet& sheet, const rt::Key& propId)
{
    const int held = UPropList::instance().getPropNum(propId);
    sheet.text(Languages::getLanguage("propDetail_hasNum", rt::record({{"num", held}})), 3);
}

void ItemBox::addAttributes(GenSheet& sheet, const Prop& piece, std::optional<rules::Treatment> treatment)
{
    const auto list = sheet.add(EquStatusList::borrow());
    list->resetEquStatusList(piece, {}, treatment);
    sheet.put(*list, sheet.left());
}

void ItemBox::addLimits(GenSheet& sheet, const rt::Ref<General>& general)
{
    sheet.title(Languages::getLanguage("genPieceDetail_statusLmt"));
    const auto list = sheet.add(GenStatusList::borrow());
    list->setType(GenStatusList::TYPE_LIMITS);
    list->resetGenStatusList(general);
    sheet.put(*list, sheet.left());
}

} // namespace game
