// The base of upright cards: a back, an icon, a title above it and a name below. A card resets this one, which takes
// all but the back off, and then puts in what it shows:
//
//     resetIconCard(sizeType);
//     icon_->resetPropIcon(prop, getIconSizeType());
//     addIconToCard(icon_.ref());
//     setName(prop->name());
#pragma once

#include "basic/component/icon/IconBase.h"

namespace game {

class IconCard : public LayeredDisplay
{
public:
    static constexpr auto NAME = "IconCard";
    enum SizeType // any other counts as the first. Only that has room for a title
    {
        SIZE_TYPE0,
        SIZE_TYPE1,
        SIZE_TYPE2
    };
    enum BackState
    {
        PLAIN,
        FOLDED, // at a corner
        FOLDING
    };

    void setTitle(const std::string& text);
    void unsetTitle() { drop("title"); }
    void setName(const std::string& text);
    void unsetName() { drop("name"); }
    void setKingSign(const rt::Ref<General>& general = {});
    void unsetKingSign() { drop("king"); }
    void setBackState(int state = PLAIN); // it outlasts a reset

    // --- Marks of its icon, if it has one
    void setTick() { tellIcon(&IconBase::setTick); }
    void unsetTick() { tellIcon(&IconBase::unsetTick); }
    void setPropQlt(int quality = -1) { tellIcon(&IconBase::setPropQlt, quality); }
    void setGenQlt(int quality = -1) { tellIcon(&IconBase::setGenQlt, quality); }
    void unsetQlt() { tellIcon(&IconBase::unsetQlt); }
    void setPieceSign(int quality = 0) { tellIcon(&IconBase::setPieceSign, quality); }
    void unsetPieceSign() { tellIcon(&IconBase::unsetPieceSign); }

    // --- The size of its type, whatever scale it is given
    double width() const final;
    double height() const final;

protected:
    void resetIconCard(int sizeType = SIZE_TYPE0);
    virtual void refreshUi();
    void addIconToCard(const rt::Ref<IconBase>& icon); // it stays the caller's
    int getIconSizeType() const;

    // --- Places, as on a card of the first size
    static double cardWidth();
    static double cardHeight();
    rt::Rect iconBox() const;
    rt::Rect nameBox() const; // all that lies below the icon

private:
    template <class... Args>
    void tellIcon(void (IconBase::*mark)(Args...), Args... args)
    {
        if (icon_) ((*icon_).*mark)(args...);
    }
    void refreshBack();

    int sizeType_ = SIZE_TYPE0, backState_ = PLAIN;
    rt::Ref<IconBase> icon_;
};

} // namespace game
