// One story as the story player reads it: parts "s0", "s1" and so on, each a message or a branch.
//
// A list of where to go holds the next part, or several of which one is drawn; or else a code for the story's end. A
// second entry below 0 is a code for something more, and the list of parameters beside it says with what.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"

namespace game {

class General;
class Story;

class StPart final : public PooledView<StPart>
{
public:
    static constexpr auto NAME = "StPart";
    StPart();
    ~StPart() override;

    enum Type
    {
        MESSAGE,
        BRANCH
    };
    enum End
    {
        END_CANCEL = -1,
        END_COMPLETE = -2,
        END_CONTINUE = -3, // with whoever began the story
        END_ABANDON = -4
    };
    enum Extra
    {
        EXT_RUN_MISSION = -100,
        EXT_RECORD = -200, // the server is told of this part, and of the choice made in it
        EXT_RECORD1 = -201,
        EXT_MULTI_CHOICE = -800
    };
    static bool canDoExtAct(int end, int /*extra*/) { return end == END_COMPLETE || end == END_CONTINUE; }

    void resetStPart(const Story& story, const rt::Key& partKey);
    const rt::Key& partId() const { return id_; }
    const rt::Value& partCfg() const { return config_; }
    int type() const { return integer("type"); }

    // --- A branch: on keys of terms in its mission's rule
    rt::Value termList() const { return config_["termList"].orElse(nullptr); }
    int getWinGotoIndex() const { return target("winGotoIndex"); }
    int getLostGotoIndex() const { return target("lostGotoIndex"); }

    // --- A message
    std::string sName() const { return text("sName"); }
    std::string sText() const { return text("sText"); }
    const rt::Ref<General>& general();                          // who speaks; none when it is no general
    std::string getGenIconUrl() const { return text("sIcon"); } // for that case
    int hR() const { return integer("hR"); }                    // he stands on the right
    int hF() const { return integer("hF"); }                    // mirrored
    std::vector<rt::Key> cityID() const; // where the box stands, or from where to where it travels
    std::string dubbingID() const { return text("dubbingID"); }
    int cancelBut() const { return integer("cancelBut"); } // which buttons it has

    // --- Where it leads. A list that is missing cancels the story.
    bool isGotoIndexExist(int choice) const { return numbered("gotoIndex", choice).truthy(); }
    std::optional<std::string> getSelTxt(int choice) const;
    rt::Value getGotoIndexs(int choice) const { return targets(numbered("gotoIndex", choice)); }
    rt::Value getGotoPars(int choice) const { return listOf(numbered("gotoPar", choice)); }
    rt::Value getDefaultGotoIndexs() const { return targets(config_["gotoIndex"].orElse(numbered("gotoIndex", 0))); }
    rt::Value getDefaultGotoPars() const { return listOf(config_["gotoPar"].orElse(numbered("gotoPar", 0))); }

protected:
    void disposeFun() override;

private:
    std::string text(const rt::Key& field) const;
    int integer(const rt::Key& field) const;
    int target(const rt::Key& field) const;
    rt::Value numbered(std::string_view field, int choice) const;
    static rt::Value listOf(const rt::Value& field);
    static rt::Value targets(const rt::Value& field);

    rt::Key id_;
    rt::Value config_;
    rt::Ref<General> general_;
};

class Story final : public PooledView<Story>
{
public:
    static constexpr auto NAME = "Story";

    void resetStory(const rt::Key& storyId);
    const rt::Key& id() const { return id_; }
    const rt::Value& storyCfg() const { return config_; } // null for an id without one

    rt::Ref<StPart> getPart(int index); // none when there is no such part
    int isClickOutCancelPlay() const;   // 0 for a story that the player must hear to its end

protected:
    void disposeFun() override;

private:
    rt::Key id_;
    rt::Value config_ = nullptr;
    std::map<int, rt::Ref<StPart>> parts_;
};

} // namespace game
