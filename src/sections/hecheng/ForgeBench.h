// The base of the forge's work benches. The forge opens one for a recipe, with {obj: the recipe, missId}. It draws
// itself from what has been chosen so far whenever it comes to the top, and forgets that in disposeFun.
//
// No bench asks about the day's count or the time to wait, and none waits for an answer: the server decides.
#pragma once

#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/rwd/RwdCmptAdd.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/rules/Forge.h"
#include "sections/prop/ItemBox.h"

namespace game {

class ForgeBench : public ItemBox
{
public:
    bool reset(const rt::Value& actPar) override { return actPar["obj"].isRecord() && ItemBox::reset(actPar); }
    bool dormant(const rt::Key& nextSecName) override; // stays in sight under the detail of an icon

protected:
    explicit ForgeBench(const rt::Key& name)
        : ItemBox(name, {TopBars::WEALTH | TopBarType::USR_ICON_NAME, BotBarType::NONE})
    {}

    using Props = UPropList::Props;
    static constexpr double lackAlpha = 0.6;

    rt::Value recipe() const { return sectionSwitch()["obj"]; }
    void send(const rt::Value& fields) const; // with the recipe and its act
    void tell(const rt::Key& textKey, const rt::Value& filling = {}) const;
    virtual void cancel() { close(); }
    void onButton(const std::string& tag) override { tag == QmBtnPm::BTN_KEY_CANCEL ? cancel() : confirm(); }

    // --- Items
    Props itemsFor(const PropSltTerm::Test& test, int sortType = PropSltTerm::SORT_TYPE_NORMAL) const; // of the bag
    static rt::Value rowOf(const rt::Value& propObj) { return clientTables().item(keyOf(propObj["id"])); }
    static rt::Value recordOf(const Prop& prop); // one of it, as icons show it
    static rt::Value recordsOf(const Props& props);
    static rt::Value propKeysOf(const Props& props); // as the server wants them
    static rt::Value timesOver(const rt::Value& list, int times);
    static std::string pictureOfEmpty(const rt::Value& slot /*{extType, equTypes}*/);

    struct Picking
    {
        Props candidates;
        std::string upText, downText;
        std::function<void(const Props& choice)> take; // which is never empty
        int most = 1;
        Props preset = {};
        std::function<std::string(const Props& choice)> describe = {}; // the lower text, once he has tapped
    };
    void pick(const Picking& picking);
    void askAboutMarks(const Props& given, const rt::Handler<void()>& goOn) const; // if he gives up a marked piece

    // --- Parts of a sheet
    Look look(const rt::Key& titleKey, const rt::Key& confirmKey, bool showLine = false) const;
    static void addDescription(Sheet& sheet, const std::string& text, const rt::Key& helpId);
    rt::Ref<RwdCmptAdd> newInputs(Sheet& sheet) const; // to be filled, and then centred
    static void addArrow(Sheet& sheet, bool isReady = true);
    static rt::Ref<RwdCmpt> addProducts(Sheet& sheet, const rt::Value& list, int showType = RwdCmpt::GRID);
    static rt::Ref<ObjIcon> addProduct(Sheet& sheet, const rt::Value& record = {});
    static rt::Ref<CostCmpt> addCost(Sheet& sheet, const rt::Value& list); // between two lines
    static void addSlider(Sheet& sheet, int most, int count, const rt::Handler<void(int count)>& moved);
    // Of options {name, quality}.
    static void addQualities(Sheet& sheet, const rt::Key& titleKey, const rt::Value& options, int quality,
                             const rt::Handler<void(int index)>& chosen);
    static std::string offeredToday(const rt::Value& kinds); // of getTodayComposeList
    // For texts: "[quality]" is its number, and "[grade]" its name, as on the options.
    static rt::Value fillingOf(int quality);
};

} // namespace game
