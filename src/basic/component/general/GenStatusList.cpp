/*
 * Lists a general's attributes as rows of a name and a figure in two columns, built anew on each
 * reset and left empty without a general.
 */
#include "basic/component/general/GenStatusList.h"

#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/UiBaseConfig.h"
#include "component/text/KivProperText.h"

namespace game {

void GenStatusList::resetGenStatusList(const rt::Ref<General>& general)
{
    show();
    removeAll();
    if (!general) return;
    // Current values are read from genObj(), so without a record there the rows fall back to the
    // limit alone.
    const bool showsValues = type_ != TYPE_LIMITS && general->genObj().isRecord();
    const double gap = UiBaseConfig::leftGap1(), width = (UiBaseConfig::introTF_Width() - gap) / 2;
    for (int i = 0; const std::string_view name : ConGenStatusBase::STATUS_KEY_LIST) {
        const rt::Key key(name);
        const int value = rt::toInt(general->genObj()[key]), limit = general->genStatus().getStRealLmt(key);
        const auto row = KivProperText::getKivProperText(
            ConGenStatusBase::instance().getStatusName(key),
            showsValues ? rt::textOf(value, "/", limit) : rt::toText(limit), QmTFStyle::Proper_TF2);
        row->setWidth(width);
        // The remainder picks the column and the whole quotient the row: entry 3 stands on the
        // right of the second row.
        row->moveTo(i % 2 * (width + gap), i / 2 * (row->height() + UiBaseConfig::textVerSpace1()));
        addChild(row);
        ++i;
    }
}

} // namespace game
