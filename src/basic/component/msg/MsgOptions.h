// The options of a message box, as wide as the box allows. Scripts find them as "NAME0_option" and so on.
#pragma once

#include "basic/component/opt/OptionButtonQMR.h"

namespace game {

class MsgOptions final : public rt::Sprite
{
public:
    struct Look
    {
        rt::Key name, group;
        bool isMulti = false;
        int most = 1;
        bool flows = false; // side by side, each as wide as its text
    };
    // The handler hears of each tap on one of them.
    MsgOptions(const std::vector<std::string>& texts, const Look& look, const std::vector<int>& selected,
               const OptionButton::GroupCallBack& tapped = {});

    std::vector<int> selected() const;                            // ascending
    double room() const { return flows_ ? width() : rowWidth(); } // that they take, from side to side

private:
    static double rowWidth();

    const bool flows_;
    std::vector<rt::Borrowed<OptionButtonQMR>> optionVec_;
};

} // namespace game
