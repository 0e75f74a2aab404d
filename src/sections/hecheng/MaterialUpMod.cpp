/*
 * Draws the bench for one chosen material, lets the player pick another and set how many raises to
 * do at once, and sends the order. material_ and count_ are its whole state: picking a material
 * sets both, and the slider changes the count. draw() and confirm() each look the upgrade up again
 * from the material, so no stale one is kept between them.
 */
#include "sections/hecheng/MaterialUpMod.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"

namespace game {

using rt::Value;

namespace {

constexpr int slots = 2;

std::optional<ConCompose::Upgrade> upgradeOf(const rt::Ref<Prop>& material)
{
    return material ? ConCompose::instance().getMaterialQltUpList(material->id()) : std::nullopt;
}

int mostRaisesFor(const Value& inputs)
{
    // The scarcest input decides: with 10 owned of one that takes 3 and 8 of one that takes 4, the
    // quotients are 3 and 2, so the answer is 2. A num of 0 counts as 1, which keeps the division
    // defined. The answer is 1 even when the stock is too small, so the bench can still show the
    // price of a single raise.
    std::optional<int> most;
    for (const Value input : inputs.items()) {
        const int raises = UPropList::instance().getPropNum(keyOf(input["id"])) / std::max(rt::toInt(input["num"]), 1);
        most = std::min(raises, most.value_or(raises));
    }
    return std::max(most.value_or(1), 1);
}

} // namespace

SheetBox::Look MaterialUpMod::draw(Sheet& sheet)
{
    const auto upgrade = upgradeOf(material_);
    const int most = upgrade ? mostRaisesFor(upgrade->materialArr) : 1;
    if (count_ >= most) count_ = 1;

    sheet.text(say("duanzao_marialUpDes"));
    const auto inputs = newInputs(sheet);
    // Holds a copy of the upgrade but reads count_ through this, so each call shows the count of
    // that moment.
    const auto fillInputs = [=, this] {
        inputs->resetIconList(upgrade ? timesOver(upgrade->materialArr, count_) : Value(),
                              rt::handler(this, &MaterialUpMod::chooseMaterial), slots, lackAlpha);
    };
    fillInputs();
    sheet.centre(*inputs);
    addArrow(sheet, bool(upgrade));
    if (!upgrade) {
        addProduct(sheet);
        return look("hecheng_materialQltUpTitle", "btn_duanzaoQltUp", true);
    }

    const auto products = addProducts(sheet, timesOver(upgrade->outArr, count_), RwdCmpt::LINE);
    const auto cost = addCost(sheet, timesOver(upgrade->costArr, count_));
    const auto onSlide = [=, this](int count) {
        // The new count must be stored before fillInputs() reads it. An unchanged count ends here,
        // and nothing is refilled.
        if (std::exchange(count_, count) == count) return;
        fillInputs();
        products->resetItems(timesOver(upgrade->outArr, count));
        cost->resetItems(timesOver(upgrade->costArr, count), true, true);
    };
    addSlider(sheet, most, count_, rt::handler(this, onSlide));
    return look("hecheng_materialQltUpTitle", "btn_duanzaoQltUp");
}

void MaterialUpMod::chooseMaterial()
{
    const Props candidates = itemsFor([](const rt::Key&, const Value& item) {
        return ConCompose::instance().getMaterialQltUpList(keyOf(item["id"])).has_value();
    });
    if (candidates.empty()) return tell("duanzao_materialUpNoMaterial");
    const auto take = [this](const Props& chosen) {
        material_ = chosen[0];
        // The count set for the former material may be more than the stock for this one allows.
        count_ = 1;
    };
    const auto describe = [](const Props& chosen) {
        return say("duanzao_materialUpNowSelected", rt::record({{"prop", chosen.empty() ? "" : chosen[0]->name()}}));
    };
    pick({.candidates = candidates,
          .upText = say("hecheng_selectMaterialUp"),
          .downText = say("hecheng_selectMaterialUp1"),
          .take = take,
          .preset = {material_},
          .describe = describe});
}

void MaterialUpMod::confirm()
{
    if (count_ <= 0) return tell("hecheng_mustSelect");
    if (!material_) return tell("hecheng_lackMaterial");
    const auto upgrade = upgradeOf(material_);
    if (!upgrade) return tell("duanzao_composeCfgNotFind");
    send(rt::record({{"outId", upgrade->outId}, {"num", count_}}));
    close();
}

void MaterialUpMod::disposeFun()
{
    material_ = nullptr;
    count_ = 1;
    ForgeBench::disposeFun();
}

} // namespace game
