/*
 * Builds two panels, one for the order of attack and one for the settings. The order lives in the
 * static sortArr, whose entries tie a wuId to an index; number assigns the entries and turns their
 * indices into each fighter's atkIndex. show lists the fighters by atkIndex, and a tap on a row
 * leads to advance, which swaps indices, reports the change and shows the list again. The settings
 * panel is drawn from a table, and each box writes its value to the Cookie at once.
 */
#include "sections/fightshowA/ui/Panels.h"

#include "basic/language/Say.h"
#include "component/opt/KivCheckBox.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Setting
{
    const char *key, *text;
    bool (*isOn)();
};
// The first two read their state through FightShowAInterface; the third reads the Cookie itself
// and counts as on while nothing is stored.
constexpr Setting settings[] = {
    {"showFightTexiao", "fight_setEffects", &FightShowAInterface::canPlayParticle},
    {"genTip", "fight_setTips", &FightShowAInterface::canNoLvUpExp},
    {"tuijianzhandouSet", "fight_setSuggestion",
     [] { return Cookie::user()["tuijianzhandouSet"].orElse(true).truthy(); }},
};

double margin() { return Ui::px(20); }
double rowHeight() { return Ui::px(70); }

GenListUI::Order* orderOf(const Fighter& fighter)
{
    const auto found = std::ranges::find(GenListUI::sortArr, fighter.wuId, &GenListUI::Order::wuId);
    // A fighter without a wuId gets no entry, so that he cannot match one whose wuId is also
    // unset.
    return fighter.wuId && found != GenListUI::sortArr.end() ? &*found : nullptr;
}

} // namespace

// --- The order of attack

void GenListUI::number(const Fighters& fighters)
{
    // This takes two passes. First each fighter claims the entry that already bears his wuId,
    // which keeps the chosen order from one call to the next. Only then do the others take what is
    // free; in a single pass a newcomer could seize an entry whose owner comes later in the list.
    std::vector<Order*> held;
    const auto isFree = [&](const Order& order) { return !std::ranges::count(held, &order); };
    for (const auto& fighter : fighters) {
        auto* own = orderOf(*fighter);
        held.push_back(own && isFree(*own) ? own : nullptr);
    }
    for (std::size_t i = 0; i < held.size(); ++i) {
        // Two neighbouring positions share a place: pos 4 and 5 both give entry 2. If that is
        // held, the first free entry is taken, and if none is free the entry of the place is
        // shared.
        auto& ofPlace = sortArr[std::size_t(fighters[i]->pos / 2)];
        const auto any = std::ranges::find_if(sortArr, isFree);
        if (!held[i]) held[i] = isFree(ofPlace) || any == sortArr.end() ? &ofPlace : &*any;
        held[i]->wuId = fighters[i]->wuId;
    }
    // The rank is the number of held entries with a smaller index, so gaps vanish: indices 3, 0
    // and 2 become 2, 0 and 1.
    for (std::size_t i = 0; i < held.size(); ++i)
        fighters[i]->atkIndex =
            int(std::ranges::count_if(held, [&](const Order* other) { return other->index < held[i]->index; }));
}

void GenListUI::setDataFun(const Fighters& fighters, const rt::Handler<void()>& changed)
{
    fighters_ = fighters;
    changed_ = changed;
}

void GenListUI::show()
{
    // After this, row i is the i-th to attack, which advance relies on when it takes rows for
    // neighbours.
    std::ranges::sort(fighters_, {}, [](const auto& fighter) { return fighter->atkIndex; });
    const double width = Ui::px(380), top = margin() + Ui::px(38), side = rowHeight() - Ui::px(8);
    open(NAME, width, top + double(fighters_.size()) * rowHeight() + margin());
    const auto title = makeText(QmTFStyle::GenFight_TipTF, say("fight_orderHelp"), 4);
    centreIn(*title, {0, margin() * 0.7, width, Ui::px(38)});
    addChild(title);

    for (std::size_t i = 0; i < fighters_.size(); ++i) {
        const auto row =
            makeImage("fight_row", NAME, {margin(), top + double(i) * rowHeight(), width - 2 * margin(), side});
        const auto order = makeText(QmTFStyle::FightOrder_TF, rt::toText(i + 1), 3);
        const auto name = makeText(QmTFStyle::Fight_genName_TF, fighters_[i]->genName());
        // The first row cannot move up; its tap sends it to the end, so it has a picture of its
        // own.
        const auto arrow =
            makeImage(i > 0 ? "fight_earlier" : "fight_last", NAME, {boxOf(*row).right() - side, row->y(), side, side});
        centreIn(*order, {row->x(), row->y(), side * 0.8, side});
        name->moveTo(row->x() + 2 * side, row->y() + (side - name->height()) / 2);
        for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{row, order, name, arrow})
            addChild(part);
        if (const auto& general = fighters_[i]->curGeneral())
            addChild(makeImage(general->iconUrl(), NAME, {row->x() + side * 0.8, row->y(), side, side}));
        onTap(*row, NAME, rt::textOf("row", i), [this, i] { advance(i); });
    }
}

void GenListUI::advance(std::size_t row)
{
    const auto exchange = [&](std::size_t one, std::size_t other) {
        auto *first = orderOf(*fighters_[one]), *second = orderOf(*fighters_[other]);
        if (first && second) std::swap(first->index, second->index);
    };
    // A lower row changes with the one above it. The first is swapped with each of the others in
    // turn: A, B, C with 0, 1, 2 becomes 1, 0, 2 and then 2, 0, 1, so the order is B, C, A. A
    // single row stays as it is.
    if (row > 0) exchange(row, row - 1);
    for (std::size_t next = 1; row == 0 && next < fighters_.size(); ++next)
        exchange(0, next);
    // Only the entries were changed so far, while show sorts by atkIndex. The handler is therefore
    // called first, so that new ranks can be in place.
    changed_();
    show();
}

// --- Settings

void ResetUI::show()
{
    const double width = Ui::px(420), side = Ui::px(44);
    // The height follows the table: three rows of 70 and two margins of 20 make 250 in design
    // pixels.
    open(NAME, width, std::size(settings) * rowHeight() + 2 * margin());
    for (double top = margin(); const auto& setting : settings) {
        // The reference may be kept by the handler, because the table outlives the panel.
        const auto store = [&setting](bool isOn) {
            Cookie::user().set(setting.key, isOn);
            Cookie::flush();
        };
        const auto box = KivCheckBox::getKivCheckBox();
        addChild(box);
        box->init(setting.key, side, side, rt::handler(this, store));
        box->setSelected(setting.isOn());
        box->moveTo(1.3 * margin(), top + (rowHeight() - side) / 2);
        const auto text = makeText(QmTFStyle::Proper_TF2, say(setting.text));
        text->moveTo(box->x() + side + Ui::px(14), top + (rowHeight() - text->height()) / 2);
        addChild(text);
        top += rowHeight();
    }
}

} // namespace game
