// The film of a completed transformation: the general, his shadow, and the level that he has reached.
#pragma once

#include "core/BotBarType.h"
#include "core/ModWinBase.h"
#include "core/ResumeMark.h"
#include "core/Sections.h"
#include "core/TopBarType.h"

namespace game {

class GeneralKMRwdListBox final : public ModWinBase
{
public:
    static constexpr auto NAME = "GeneralKMRwdListBox";
    static GeneralKMRwdListBox& instance() { return rt::singleton<GeneralKMRwdListBox>(); }

    static rt::Value createParam(int kmType = 1, const rt::Key& genKey = "", int kmLevel = 1)
    {
        return rt::record({{"kmType", kmType}, {"genKey", genKey}, {"kmLevel", kmLevel}});
    }

    bool isExcuteEnable() override { return Sections::nearActSection() && !Sections::getSectionFromSecList(NAME); }
    bool reset(const rt::Value& actPar) override;
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    bool isFilm() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend GeneralKMRwdListBox& rt::singleton<GeneralKMRwdListBox>();
    GeneralKMRwdListBox() : ModWinBase(NAME) {}

    void initUiFun() override;
    AniParam filmParts();

    ResumeMark mark_;
};

} // namespace game
