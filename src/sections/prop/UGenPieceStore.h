// The pieces of generals by quality or by name, from where the player composes generals: one, or several at once.
#pragma once

#include "sections/prop/CardShelf.h"

namespace game {

class UGenPieceStore final : public CardShelf
{
public:
    static constexpr auto NAME = "UGenPieceStore";
    static UGenPieceStore& instance() { return rt::singleton<UGenPieceStore>(); }

    static rt::Value createParam(int tabIndex = 0) { return rt::record({{"type", 0}, {"tabIndex", tabIndex}}); }

    TopBarType::Word getTopBarValue() const override;
    void searchBarEvtCallBack(const rt::Key& btnKey, const std::string& text) override;

private:
    friend UGenPieceStore& rt::singleton<UGenPieceStore>();
    UGenPieceStore() : CardShelf(NAME) {}

    bool isSearching() const { return sectionSwitch()["uiType"] == 1; }

    void initEvtFun() override;
    void runCurModFun() override;
    void onTab(int index) override;
    void markCard(KivMltUiItem& cell) override;
    void onCard(const rt::Value& item) override;
    void composeSeveral();
};

} // namespace game
