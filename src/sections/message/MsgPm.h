// The parts of which a Question is put together:
//
//     MsgBoxV1::ask(NAME, {.text = text, .speaker = MsgPm::getGen(genId), .reward = MsgPm::getIndexRwd(rwdId)});
//
// Each kind is a type of its own behind a shared handle. So a box cannot be given the wrong one, and nothing is given
// back: a part lasts as long as somebody holds it.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

class MsgPm
{
    template <class Fields>
    struct Shared final : rt::Counted, Fields
    {
        explicit Shared(Fields fields) : Fields(std::move(fields)) {}
    };
    template <class Fields>
    using Handle = rt::Ref<Shared<Fields>>;
    template <class Fields>
    static Handle<Fields> share(Fields fields)
    {
        return rt::make<Shared<Fields>>(std::move(fields));
    }

public:
    static constexpr auto NAME = "MsgBox";

    // --- Texts
    static constexpr std::string_view ANI_NULL_MSG = "aniNullMsg"; // stands for no text, in a box that shall wait
    static bool isNullMsg(std::string_view text) { return text == ANI_NULL_MSG; }
    static std::string getTextKeyMsg(const rt::Key& textKey); // what the language table says there

    struct Title // a text alone is one as well
    {
        Title(const char* title = "") : title(title) {}
        Title(std::string title, int pstType = -1) : title(std::move(title)), pstType(pstType) {}
        std::string title;
        int pstType = -1; // 0 in the middle, 1 right of the icon, 2 at the left; -1: as the box likes
    };
    static Title getTitle(const std::string& title, int pstType = -1) { return {title, pstType}; }

    // --- Who speaks. With hR he stands on the right, with hF he is mirrored.
    enum ShowType
    {
        GEN_NONE,
        GEN_FORCE_ICON,
        GEN_FORCE_ICON_URL,
        GEN_AUTO_CHOSE_BEST, // his half body if he has one, else his icon
        GEN_FORCE_ANI,
        GEN_FORCE_MAP_SCALE // nobody: the mini box changes the map's scale and closes
    };
    struct GenFields
    {
        int showType = GEN_NONE;
        bool hR = false, hF = false;
        rt::Ref<General> general = {};
        rt::Key genId = {}, iconUrl = {}, aniId = {}, mapMoveKey = {};
    };
    using Gen = Handle<GenFields>;
    static rt::Key DEF_GEN_ID(); // the adviser
    // With show types that have no general, the id is that of their picture, animation or scale.
    static Gen getGen(const rt::Key& genId, const rt::Ref<General>& general = {}, int showType = GEN_AUTO_CHOSE_BEST,
                      bool hR = false, bool hF = false);
    static Gen getDefGen(int showType = GEN_AUTO_CHOSE_BEST, bool hR = false, bool hF = false)
    {
        return getGen(DEF_GEN_ID(), {}, showType, hR, hF);
    }
    static Gen getNoneGen() { return getGen({}, {}, GEN_NONE); }
    static Gen getForceIconUrl(const rt::Key& icoUrl, bool hR = false, bool hF = false)
    {
        return getGen(icoUrl, {}, GEN_FORCE_ICON_URL, hR, hF);
    }
    static Gen getForceAni(const rt::Key& aniId) { return getGen(aniId, {}, GEN_FORCE_ANI); }
    static Gen getMapScaleGen(const rt::Key& mapMoveKey) { return getGen(mapMoveKey, {}, GEN_FORCE_MAP_SCALE); }

    // --- Where on the map
    struct CityFields
    {
        rt::Key cityKey;
    };
    using City = Handle<CityFields>;
    static City getCity(const rt::Key& cityKey) { return share(CityFields{cityKey}); }

    struct MovePathFields
    {
        rt::Key startCity, endCity;
    };
    using MovePath = Handle<MovePathFields>;
    static MovePath getMovePath(const rt::Key& from, const rt::Key& to) { return share(MovePathFields{from, to}); }

    // --- Options. A list of texts ends at its first null. The box writes the choice into the record, and tells of each
    // change while it is open.
    using SingleChange = rt::Handler<void(int index)>;
    using MultiChange = rt::Handler<void(const std::vector<int>& indexes)>;
    struct OptionFields
    {
        std::vector<std::string> options;
        std::string title;
        bool multi = false;
        int selectIndex = 0;
        SingleChange optionChangeFun = {};
        std::vector<int> multiSltIndexs = {};
        MultiChange multiChangeFun = {};
        int minSltNum = 0, maxSltNum = 1;
        bool autoWrap = false; // options are as wide as their texts, and stand side by side
    };
    using Option = Handle<OptionFields>;
    struct Opts
    {
        std::vector<std::string> options;
    };
    template <class... More>
    static Opts getOpts(const rt::Value& op0, const rt::Value& op1, const More&... more)
    {
        return optsOf(rt::array({op0, op1, rt::Value(more)...}));
    }
    static Option getSlgOpts(Opts optionsPm, const SingleChange& optionChangeFun = {}, int defOptIndex = 0,
                             const std::string& defOptTitle = "");
    static Option getMultiOpts(Opts optionsPm, const MultiChange& optionChangeFun = {}, int minSltNum = 1,
                               int maxSltNum = 1, const std::string& defOptTitle = "", bool autoWrap = false);
    static Option getCustSlgOpts(const rt::Value& inOptions, const SingleChange& optionChangeFun = {},
                                 int defOptIndex = 0, const std::string& defOptTitle = "")
    {
        return getSlgOpts(optsOf(inOptions), optionChangeFun, defOptIndex, defOptTitle);
    }
    static Option getCustMultiOpts(const rt::Value& inOptions, const MultiChange& optionChangeFun = {},
                                   int minSltNum = 1, int maxSltNum = 1, const std::string& defOptTitle = "",
                                   bool autoWrap = false)
    {
        return getMultiOpts(optsOf(inOptions), optionChangeFun, minSltNum, maxSltNum, defOptTitle, autoWrap);
    }

    // --- Buttons, and who hears of them when the box has closed
    // Hears every answer, and the option that was chosen. With more than one chosen, their record has them.
    using Answer = rt::Handler<void(const std::string& tag, int option)>;
    struct BtnList
    {
        rt::Value btnList = {}; // a row of QmBtnPm, or nothing
        Answer callBackEvtFun = {};
    };
    static BtnList getBtnList(const rt::Value& btnList, const Answer& callBackEvtFun = {});

    struct BtnCall
    {
        rt::Handler<void()> fun = {}; // hears its own button only, which may have another label and colour
        std::string btnName = {};
        int btnColorType = -1; // -1: the usual one. A colour without a name gives a button without a label.
        bool isGiven() const { return fun || !btnName.empty() || btnColorType != -1; }
    };
    static BtnCall getBtnCall(const rt::Handler<void()>& fun = {}, const std::string& btnName = "", int color = -1)
    {
        return {fun, btnName, color};
    }
    static BtnCall getBtnCallClone(const BtnCall& call) { return call; }

    // --- Rewards and costs: lists of GRwdCost, which are copied. An id that the tables lack gives a null list.
    enum ListSource
    {
        TYPE_INDEX_RC,
        TYPE_CUST_RC
    };
    struct RwdFields
    {
        ListSource type;
        std::string title;
        rt::Value custRwdArr;
        rt::Key rwdId = {};
    };
    using Rwd = Handle<RwdFields>;
    static Rwd getIndexRwd(const rt::Key& rwdId, const std::string& rwdTitle = "");
    static Rwd getCustRwd(const rt::Value& rwdArr, const std::string& rwdTitle = "");

    struct CostFields
    {
        ListSource type;
        std::string title;
        rt::Value custCostArr;
        rt::Key costId = {};
    };
    using Cost = Handle<CostFields>;
    static Cost getIndexCost(const rt::Key& costId, const std::string& costTitle = "");
    static Cost getCustCost(const rt::Value& costArr, const std::string& costTitle = "");

private:
    static Opts optsOf(const rt::Value& texts);
};

} // namespace game
