// The base of every screen, window, pop-up and bar: two root sprites on its layer, and the hooks by which the screen
// manager (Sections) starts, stops and asks it. Each screen is one object that lives as long as the program:
//
//     class Shop final : public ModWinBase
//     {
//     public:
//         static Shop& instance() { return rt::singleton<Shop>(); }
//
//     private:
//         friend Shop& rt::singleton<Shop>();
//         Shop() : ModWinBase("Shop") {}
//     };
//
// A screen that is covered by another stays started. When it is uncovered, reset() is called again, with the parameter
// of that opening.
#pragma once

#include "core/BotBarType.h"
#include "core/SecContain.h"
#include "core/SectionRow.h"
#include "core/TopBarType.h"

namespace game {

class Section : public rt::Counted
{
public:
    const rt::Key& name() const { return name_; }
    SectionType type() const { return row_.type; }
    virtual ScreenType screenType() const { return row_.screenType; }

    // --- The latest start
    const rt::Value& sectionSwitch() const { return sectionSwitch_; } // its parameter
    const rt::Key& actParentName() const { return actParentName_; }   // who asked for it
    const rt::Key& addParentName() const { return addParentName_; }   // and on whose behalf, if he said so
    // Who opens another screen under its own name stays as it is beneath. Under this name it makes way, as for what
    // others open.
    rt::Key asideName() const { return name_.text() + " aside"; }

    // --- Its place on the stage
    const rt::Ref<rt::scene::View>& bottomView3D() const { return layer_.bottomView3D; }
    const rt::Ref<rt::scene::View>& topView3D() const { return layer_.topView3D; }
    const rt::Ref<rt::Sprite>& bottomSprite() const { return placed(layer_.bottomSprite); }
    const rt::Ref<rt::Sprite>& topSprite() const { return placed(layer_.topSprite); }

    double modStageW() const;      // its width: the stage's, or less on the right side
    double modStageStartX() const; // its left edge on the stage
    double botBtnStartX() const;   // where its bottom buttons begin
    int bottomGap() const;         // beside something in its middle that is as wide as the bottom bar

    // --- Hooks that start and stop it
    virtual bool isExcuteEnable() { return true; } // false: it cannot be opened now
    virtual void prepareCustResouce(const rt::Value& /*actPar*/) {
    } // names files that this opening needs beside its own
    virtual bool reset(const rt::Value& /*actPar*/) { return true; }      // false: it does not open
    virtual void initComplete() {}                                        // it is the current screen now
    virtual bool dormant(const rt::Key& /*nextSecName*/) { return true; } // false: no other screen may cover it now
    virtual void coveredWhole() {}                                        // nothing of it is seen now
    virtual void stop(bool /*dispose*/) {}                                // dispose: releases all that it holds
    virtual void disActPar(const rt::Value& /*actPar*/) {}                // a parameter that is not needed any more
    virtual void forceRunCustPmModule(const rt::Value& /*settings*/) {}   // opens itself as data describe it

    // --- Hooks that are asked while it is current
    virtual bool tryDoEscapeEvtFun() { return false; } // true: the back key has done its work
    virtual TopBarType::Word getTopBarValue() const;
    virtual BotBarType::Word getBottomBarValue() const { return BotBarType::HAS_NO_EFFECT; }
    virtual rt::Key getSecHelpId() const { return {}; } // none: the help of its name
    virtual void clickSetBtnEvt(rt::Node2D& /*button*/) {}
    virtual void searchBarEvtCallBack(const rt::Key& /*btnKey: "search" or "cancel"*/, const std::string& /*text*/) {}
    rt::Key getCustCityKey() const; // the city of its missions, or none

    // --- Hooks of the touch guide, for targets that are less than a touch area: a city of the map, a man in a fight.
    // The step is a record of TouchGuideManager; places are on the stage.
    virtual rt::Value getGuidePar(const rt::Key& /*key*/, const rt::Key& /*module*/, int /*x*/, int /*y*/)
    {
        return {}; // what a step would have to say to mean this tap
    }
    virtual std::optional<rt::Rect> getGuideRect(const rt::Value& /*step*/) { return {}; } // none: the step's area
    virtual bool isGuideTouch(int /*x*/, int /*y*/, const rt::Value& /*step*/) { return true; }
    virtual void resetGuideObj(const rt::Value& /*step*/) {} // a step begins: bring its target into view
    virtual void moduleDoTimer(const rt::Value& /*step*/) {} // and play it, if it is a special one

    // --- Hooks of its look
    virtual bool isFilm() const { return false; }                // until he closes it, nothing flies across it
    virtual bool modRightSide() const { return row_.rightSide; } // on a stage that is wider than high
    virtual bool clipRectRightSide() const { return false; }     // what reaches beyond the right side is cut off
    virtual bool screenMaskEnable() const;                       // a frozen map will do beneath it
    virtual bool onlyTells() const { return false; }             // and asks nothing, as most boxes of a talk

    // --- For the screen manager, and the owners of the few screens that it does not know
    void enterLayer(const SecContain& layer);
    // The manager restarts a screen under its own name; then the names of who asked for it stay.
    bool startSection(const rt::Value& actPar, const rt::Key& actParentName, const rt::Key& addParentName = {},
                      bool addToScreen = true);
    void stopSection(bool dispose = false);

protected:
    explicit Section(const rt::Key& name); // of a row in SectionRow.cpp; throws when there is none
    explicit Section(const SectionRow& row) : name_(row.name), row_(row) {} // a screen that is new to the game

private:
    bool isOnRightSide() const;
    const rt::Ref<rt::Sprite>& placed(const rt::Ref<rt::Sprite>& sprite) const;
    void showBorder();

    const rt::Key name_;
    const SectionRow row_;
    SecContain layer_; // with its own two sprites
    rt::Ref<rt::Sprite> border_;
    rt::Value sectionSwitch_;
    rt::Key actParentName_, addParentName_;
};

} // namespace game
