/*
 * Builds a row with one slot for each assistant type of a chief and decides what a tap on it does.
 * A filled slot opens the assistant's details, an empty but opened one leads through candidatesFor
 * to the picker, and a closed one gives a message. The picker's confirmation sends a command to
 * the server; the row itself is drawn once, in the constructor, and does not follow later changes.
 */
#include "sections/general/detail/GenViceListView.h"

#include "basic/component/general/GenMinorIcon.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenDetail.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/detail/GenPanels.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using Screen = GenMainDetailWindow2;

namespace {

std::string about(int type, const Key& textKey)
{
    return say(textKey, rt::record({{"asstName", ConGenAsstBase::instance().getGenAsstName(type)}}));
}

// The free generals of his city whom the rules allow there.
GenSltTerm::Generals candidatesFor(const General& chief, int type)
{
    auto all = UGenList::instance().getGenVecMatchTerm(GenViceListView::NAME,
                                                       {.area = chief.area(),
                                                        .masterId = chief.masterId(),
                                                        .cityKey = chief.cityKey(),
                                                        .inLegalGenKeyObj = GenSltTerm::Keys{chief.genKey()},
                                                        .sortType = GenSltTerm::SORT_TYPE_POWER});
    // The query narrows by place and owner; this drops those who cannot move, whose own assistant
    // list is not empty, or for whom the rules answer anything but INSTALL_RST_LEGAL. That answer
    // depends on the type and on the user's VIP level, so the candidates for one slot need not
    // suit another.
    std::erase_if(all, [&](const auto& one) {
        return !one->canFightMove() || one->genAsstList().isAsstExist() ||
               ConGenAsstBase::instance().canInstallGenAsst(chief.id(), one->id(), type, chief.genCfg(), one->genCfg(),
                                                            UVip::instance().getUsrVipLv()) != rules::INSTALL_RST_LEGAL;
    });
    return all;
}

// The requester is not the screen, which therefore makes way.
void choose(const rt::Ref<General>& chief, int type)
{
    const auto candidates = candidatesFor(*chief, type);
    if (candidates.empty())
        return MsgBox::addMsg(about(type, rules::isSpouse(type) ? "genViceList_noSpouse" : "genViceList_noDeputy"),
                              Screen::NAME);
    // Holds chief and type by value, because it runs long after choose has returned. Its answer
    // steers the picker: false after an empty choice leaves it open for another try, true closes
    // it as soon as the command is sent, without waiting for a reply.
    const auto install = [chief, type](const GenSltTerm::Generals& chosen) {
        if (chosen.empty()) {
            FlyBox::addFlyMsg(say("genSelect_none"), Screen::NAME);
            return false;
        }
        // The request below sets selectLmt to 1, so the first of the chosen is the whole choice.
        sendTo(UserData::getCurAreaKey(), NetCCmdType::GEN_ASST_ACTION,
               {{"act", 0}, {"gid", chief->genKey()}, {"type", type}, {"genKey", chosen[0]->genKey()}});
        return true;
    };
    Sections::actSection(GenSltWindow::NAME,
                         GenSltWindow::createParam({.topText = about(type, "genViceList_choose"),
                                                    .genVec = candidates,
                                                    .selectLmt = 1,
                                                    .confirmFun = rt::handler(&Screen::instance(), install),
                                                    .cancelFun = rt::handler(&GenSltWindow::closes)}),
                         GenViceListView::NAME);
}

void open(const rt::Ref<General>& chief, int type)
{
    // The assistant is looked up before the lock: a slot that holds somebody shows him even if its
    // type is not opened.
    if (const auto assistant = chief->genAsstList().getAsstGeneral(type)) {
        const int view = rules::isSpouse(type) ? GenDetail::TYPE_SPOUSE : GenDetail::TYPE_DEPUTY;
        Sections::actSection(GenDetail::NAME, GenDetail::createParam(assistant, view, chief, type), Screen::NAME);
    } else if (chief->genAsstList().isAsstTypeOpened(type)) {
        choose(chief, type);
    } else {
        MsgBox::addMsg(about(type, "genViceList_closed"), Screen::NAME);
    }
}

} // namespace

// There is one gap fewer than there are icons: six types at 80 with gaps of 10 make 6 * 90 - 10 =
// 530.
GenViceListView::GenViceListView(const rt::Ref<General>& chief, double iconSize, double gap)
    : Sheet(double(ConGenAsstBase::ASST_TYPE_LIST.size()) * (iconSize + gap) - gap)
{
    for (int place = 0; const int type : ConGenAsstBase::ASST_TYPE_LIST) {
        const auto slot = add(GenMinorIcon::borrow());
        slot->init(GenMinorIcon::GEN, iconSize);
        if (const auto assistant = chief->genAsstList().getAsstGeneral(type)) slot->refreshCityGeneralNew(assistant);
        addSlot(*this, *slot, place++, gap, ConGenAsstBase::instance().getGenAsstName(type));
        // The handler keeps the chief alive and asks his list at the moment of the tap, so it may
        // act on a newer state than the one drawn.
        onTap(*slot, NAME, ConGenAsstBase::getGenAsstKey(type), [chief, type] { open(chief, type); });
        if (chief->genAsstList().isAsstTypeOpened(type)) continue;
        // Reached for closed types alone; the plate is added after the slot and the lock after the
        // plate, so each covers the one before.
        add(makeImage("gen_plate", NAME, boxOf(*slot)));
        centreIn(*image("skill_lock"), boxOf(*slot));
    }
}

} // namespace game
