// The screen manager. Every screen is opened and closed through it, by name:
//
//     Sections::actSection("Shop", rt::record({{"tabIndex", 1}}), NAME);
//     Sections::backSection();
//
// Opened screens lie on a stack; its top is the current one. Closing it starts the one beneath again. Requests that
// cannot be served now wait in a queue, unless they say otherwise: in each frame the first one opens that can.
//
// While a screen is opened or closed it can neither open nor close another. When it is started again it can.
#pragma once

#include "core/Section.h"

namespace game {

struct Opening
{
    enum IfRefused
    {
        WAIT,
        HAND_BACK, // its parameter, to the screen
        NOTHING
    };
    IfRefused ifRefused = WAIT;
    bool repeatRun = true;   // false: if the screen is current already, it only takes the new parameter
    bool isUrgent = false;   // before all others that wait
    rt::Key addParentName{}; // on whose behalf the requester asks
};

class Sections
{
public:
    static const rt::Key NAME;

    // Notices. The data of the first three are the screen's name.
    static const rt::Key NEXT_MOD_OPEN;    // a screen is about to be opened
    static const rt::Key SECTION_ACTIVE;   // it was
    static const rt::Key SECTION_UNACTIVE; // it was closed
    static const rt::Key SECTIONS_CHANGED; // there is another nearActSection; at most once a frame

    // --- The start
    static void init();
    static void dispose();
    static void registerContains(SectionType type, const SecContain& contains); // ignored unless it is complete
    static const SecContain& getSecContian(SectionType type);
    static bool regist(Section& section);
    template <class Screen>
    static void regist() // one that cannot be made holds no other up
    {
        rt::guarded(NAME.text(), [] { regist(Screen::instance()); });
    }

    // --- Opening. True when the screen has been opened.
    static bool actSection(const rt::Key& modName, const rt::Value& actPar, const rt::Key& actParentName,
                           const Opening& how = {});
    static bool show(const rt::Key& modName, const rt::Key& requester, const rt::Value& actPar = {})
    {
        return actSection(modName, actPar, requester);
    }
    static inline bool silent = false; // every request is answered with true, and nothing opens
    static inline bool isHeld = false; // nothing opens yet: what is asked for waits

    static bool isWaitingListExist();
    static bool isWaiting(const rt::Key& modName);
    static void clearWaitSecParamList(bool keepsFilms = false);

    // --- Closing
    static bool clearSection(const rt::Key& modName, bool dis = false); // only if it is the current one
    static void hide(const rt::Key& modName, const rt::Key& /*requester*/, bool dis = false)
    {
        clearSection(modName, dis);
    }
    static void backSection(bool autoWorldMapIfNull = false); // closes the current one
    static bool backToCustSection(const rt::Key& modName);    // closes all above it, or all if it is not there
    static bool backToTagSection(const rt::Key& tag);         // down to an opening whose parameter has this "tag"
    static void tryDoBackSection();                           // what the back key does; it never closes the last one
    static inline bool canEsc = true;                         // the back key counts

    static void clearSectionList(bool dis);
    // Releases what all screens hold but those named, and closes them too unless the stack is to be returned to.
    static void disposeSectionList(bool doClearList = true, const std::vector<rt::Key>& exceptModNames = {});

    // --- What is open
    static rt::Ref<Section> nearActSection();         // the current screen as everybody was told; or none
    static void tryDispatchEvt(bool force = false);   // tells everybody, with force even if it is the same one
    static std::vector<rt::Ref<Section>> curSecVec(); // the stack, bottom first
    static const std::vector<rt::Ref<Section>>& registered();
    static rt::Ref<Section> getSection(const rt::Key& modName); // open or not; none when there is no such screen
    static rt::Ref<Section> getSectionFromSecList(const rt::Key& modName); // none when it is not open
    static bool isJumpBackExist(const rt::Key& modName = {});              // there is something to go back to

    // --- Parameters
    static void setSectionPar(const rt::Key& modName, const rt::Value& actPar);     // of the current one, as it stands
    static void clearSectionParam(const rt::Key& modName, const rt::Value& actPar); // hands it back

    // --- Screens beside the stack: the two bars
    static bool prepareSection(const rt::Key& modName, const rt::Value& actPar, const rt::Key& actParentName,
                               const rt::Key& addParentName = {});
    static void clearPreparedSectionList(bool dis);
    static void renewList(); // starts the bars and the lowest screen again, after something that had hidden them all
};

} // namespace game
