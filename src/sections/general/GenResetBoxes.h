// A general's skills, or his level and grade, go back to the beginning. Each box asks twice: type 0, then type 1.
#pragma once

#include "basic/usrdtsystem/rules/Training.h"
#include "sections/message/SheetBox.h"

namespace game {

class GenResetBox : public SheetBox
{
public:
    static rt::Value createParam(const rt::Key& genArea, const rt::Key& genKey, int type)
    {
        return rt::record({{"genArea", genArea}, {"genKey", genKey}, {"type", type}});
    }

protected:
    struct Kind
    {
        const char* words; // with which the keys of its texts begin
        const rules::Reset& reset;
        void (*send)(const rt::Key& genArea, const rt::Key& genKey, const rt::Value& price);
    };
    GenResetBox(const rt::Key& name, const Kind& kind) : SheetBox(name, SHOWS_WEALTH), kind_(kind) {}

private:
    Look draw(Sheet& sheet) override;
    void confirm() override;
    bool isFirstStep() const { return rt::toInt(sectionSwitch()["type"]) == 0; }

    const Kind kind_;
};

class GeneralSkillGuiYuanBox final : public GenResetBox
{
public:
    static constexpr auto NAME = "GeneralSkillGuiYuanBox";
    static GeneralSkillGuiYuanBox& instance() { return rt::singleton<GeneralSkillGuiYuanBox>(); }

private:
    friend GeneralSkillGuiYuanBox& rt::singleton<GeneralSkillGuiYuanBox>();
    GeneralSkillGuiYuanBox();
};

class GeneralGuiYuanBox final : public GenResetBox
{
public:
    static constexpr auto NAME = "GeneralGuiYuanBox";
    static GeneralGuiYuanBox& instance() { return rt::singleton<GeneralGuiYuanBox>(); }

private:
    friend GeneralGuiYuanBox& rt::singleton<GeneralGuiYuanBox>();
    GeneralGuiYuanBox();

    void decorate(DownPubWin& frame, Sheet& sheet) override;
};

} // namespace game
