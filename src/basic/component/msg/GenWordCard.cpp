/*
 * Builds a card anew on each reset: it writes title and text from the top down, adds up their
 * height, then puts a paper of the resulting size behind them and a head at one side. The head
 * comes from a general or, without one, from a picture's url. HeadTag shows the same round head
 * without any card.
 */
#include "basic/component/msg/GenWordCard.h"

#include "basic/component/img/PubMask.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double headSide = 124, rim = 9, pad = 20; // in pixels of the design

// Round, on the colour of his quality, in a ring of gold.
rt::Ref<rt::Sprite> roundHead(const rt::Ref<General>& general, const rt::Key& picture, bool isMirrored)
{
    // The picture is smaller than the ring by the rim on both sides: 124 - 2 * 9 = 106 design
    // pixels.
    const double side = Ui::px(headSide), inner = side - 2 * Ui::px(rim);
    const std::string ground = rt::toText(Ui::genBkClsArr()[general ? general->quality() : 0]);
    const auto round = rt::make<rt::Sprite>(), head = rt::make<rt::Sprite>();
    round->addChild(makeImage(ground, GenWordCard::NAME, {0, 0, inner, inner}));
    round->addChild(makeImage(general ? general->iconUrl() : picture.text(), GenWordCard::NAME, {0, 0, inner, inner}));
    PubMask::put(*round, PubMask::circle, inner, inner);
    // A scale of -1 flips the picture about its left edge, so the move below adds its width to
    // bring it back inside the ring.
    round->setScaleX(isMirrored ? -1 : 1);
    round->moveTo(Ui::px(rim) + (isMirrored ? inner : 0), Ui::px(rim));
    head->addChild(round);
    head->addChild(makeImage("main_ring", GenWordCard::NAME, {0, 0, side, side}));
    return head;
}

} // namespace

rt::Ref<GenWordCard> GenWordCard::getWordCard(const rt::Ref<General>& general, const std::string& text,
                                              const std::string& title, const Head& head)
{
    const auto card = take();
    card->resetGenWordCard(general, text, title, head);
    return card;
}

void GenWordCard::resetGenWordCard(const rt::Ref<General>& general, const std::string& text, const std::string& title,
                                   const Head& head, double foot)
{
    removeAll();
    const bool hasHead = general || !head.iconUrl.text().empty();
    const double wide = 0.75 * Ui::rightSideModStageW(), edge = Ui::px(pad), side = hasHead ? Ui::px(headSide) : 0;
    // Only a head on the left pushes the words aside. In design pixels they then start at 124 + 32
    // = 156, otherwise at 28.
    const double left = hasHead && !head.hR ? side + 1.6 * edge : 1.4 * edge;
    double bottom = edge;
    // Each field starts where the one before ended. Empty words take no room, not even the gap.
    const auto write = [&](const std::string& words, int variant) {
        if (words.empty()) return;
        const auto field = makeText(QmTFStyle::Story_TF, words, variant);
        field->setMultiLine(true);
        field->setWidth(wide - side - 3 * edge);
        field->moveTo(left, bottom);
        addChild(field);
        bottom += field->height() + Ui::verSpace0();
    };
    write(title, 3);
    write(text, 0);
    // The card is never too low for its head: 20 + 124 + 20 = 164 design pixels at least, however
    // short the words are.
    const double high = std::max(bottom + foot, side + edge) + edge;
    // The paper can be sized only after the words are measured, so it goes in at index 0 to lie
    // behind them.
    insertChild(makeImage("word_card", NAME, {0, 0, wide, high}), 0);
    if (!hasHead) return;
    const auto face = roundHead(general, head.iconUrl, head.hF);
    face->moveTo(head.hR ? wide - edge - side : edge, edge);
    addChild(face);
}

void HeadTag::setGeneral(const rt::Ref<General>& general)
{
    removeAll();
    if (!general) return;
    const double side = Ui::px(headSide);
    // The tag starts at 0.88 of the head's side, so the head, added after it, overlaps its top.
    addChild(makeImage("head_tag_tip", NAME, {side * 0.3, side * 0.88, side * 0.4, side * 0.32}));
    addChild(roundHead(general, {}, false));
}

} // namespace game
