// A general at a glance, with what can be done with him where he was opened. One who has a task shows that instead.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GenDetail final : public SheetBox
{
public:
    static constexpr auto NAME = "GenDetail";
    static GenDetail& instance() { return rt::singleton<GenDetail>(); }

    enum Type
    {
        TYPE_SHOW = -1,
        TYPE_ROSTER = 0,
        TYPE_SPOUSE = 4,
        TYPE_HANDBOOK = 6,
        TYPE_ACTIVATE = 7, // his entry in the handbook
        TYPE_DEPUTY = 40
    };
    // An assistant comes with his chief and his type. With a list, the strip leads to the large screen.
    static rt::Value createParam(const rt::Ref<General>& general, int type = TYPE_SHOW,
                                 const rt::Ref<General>& viceOwnGeneral = {}, int viceType = 0,
                                 const std::vector<rt::Ref<General>>& gens = {});
    static rt::Value createTujianParam(const rt::Ref<General>& general, int type = TYPE_SHOW,
                                       const std::string& msg = "", const rt::Key& costId = {});

    bool dormant(const rt::Key& nextSecName) override;

private:
    friend GenDetail& rt::singleton<GenDetail>();
    GenDetail() : SheetBox(NAME, {TopBarType::HAS_NO_EFFECT, BotBarType::NONE}) {}

    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void onChange(const DataChange& change);

    // --- Each view gives its buttons
    Look draw(Sheet& sheet) override;
    void decorate(DownPubWin& frame, Sheet& sheet) override;
    rt::Value drawGeneral(Sheet& sheet);
    void drawStrip(Sheet& sheet);
    void drawGrid(Sheet& sheet);
    std::string watched(const rt::Key& row, int value, int cap = 0);
    rt::Value drawHandbook(Sheet& sheet) const;
    rt::Value drawTaskChoice(Sheet& sheet) const;
    rt::Value drawTask(Sheet& sheet);

    // --- Actions
    void onButton(const std::string& tag) override;
    void accept();
    void speedUp();
    void move() const;
    void removeDeputy();
    void openLarge();

    rt::Ref<General> general() const { return generalAt("general"); }
    int openingType() const { return rt::toInt(sectionSwitch()["type"].orElse(TYPE_SHOW)); }
    bool isOfHandbook() const { return openingType() == TYPE_HANDBOOK || openingType() == TYPE_ACTIVATE; }
    rt::Value tasks() const;

    bool showsTask_ = false;
    struct Mark
    {
        int value = 0;
        bool hasChanged = false;
    };
    std::unordered_map<rt::Key, Mark> marks_;              // by row, for one opening
    std::unordered_map<rt::Key, std::string> spokenLines_; // by group, likewise
};

} // namespace game
