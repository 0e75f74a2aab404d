// The base of the boxes about things: the details of items, goods and pieces, and the forge's work benches. A box is
// out of sight while another screen covers it.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "sections/message/SheetBox.h"

namespace game {

class ItemBox : public SheetBox
{
public:
    bool dormant(const rt::Key& nextSecName) override;

protected:
    explicit ItemBox(const rt::Key& name, const Bars& bars = BARS_STAY) : SheetBox(name, bars) {}

    void stepAside() { topSprite()->setVisible(false); } // until it is started again
    void runCurModFun() override;

    // --- Rows of buttons
    static rt::Value sureButton() { return QmBtnPm::getAtsBtns(QmBtnPm::BTN_SURE()); }
    rt::Value cancelAnd(const rt::Key& textKey, std::string_view tag) const;
    static bool closes(std::string_view tag) { return tag == QmBtnPm::BTN_KEY_CANCEL || tag == QmBtnPm::BTN_KEY_SURE; }

    // --- What several of them show
    static std::string field(const rt::Key& nameKey, const std::string& value); // "类型：弓"
    static void addKind(Sheet& sheet, const Prop& piece);                       // with its quality
    static void addStock(Sheet& sheet, const rt::Key& propId);
    static void addAttributes(Sheet& sheet, const Prop& piece, std::optional<rules::Treatment> treatment = {});
    static void addLimits(Sheet& sheet, const rt::Ref<General>& general); // under a heading
    // One of several, four in a row; -1: none yet. Scripts find them as the group, the index and "_option".
    static void addOptions(Sheet& sheet, const rt::Key& group, const std::vector<std::string>& names, int selected,
                           const rt::Handler<void(int index)>& chosen);
};

} // namespace game
