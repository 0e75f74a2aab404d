// A small sign with a number at its right. CostItem and ProperItem are its two kinds.
#pragma once

#include "basic/component/cost/QmCostIcon.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class IconItemBase : public PooledSprite<IconItemBase>
{
public:
    static constexpr auto NAME = "IconItemBase";

    static rt::Ref<IconItemBase> getIconItemBase() { return take(); }
    static void disIconItemBase(const rt::Ref<IconItemBase>& item) { giveBack(item); }

    void resetData(int type, const std::string& id, std::int64_t num, bool showFullNum = false);
    virtual void setIconPercent(double share); // after resetData
    std::string text() const { return number_ ? number_->text() : ""; }

    double width() const override;
    void setWidth(double) override {}
    double height() const override { return icon_ ? icon_->height() : 0; }

    void sclear() override;

protected:
    // --- What a kind may choose
    virtual const char* textStyle() const { return QmTFStyle::Proper_TF1; }
    virtual int textType() const { return 1; }
    virtual const char* defaultText() const { return ""; } // whose width it keeps, whatever its number
    virtual double gap() const { return 0; }
    virtual std::string numberText() const;
    virtual void refresh();

    int type_ = 0;
    std::string id_;
    std::int64_t num_ = 0;
    rt::Borrowed<QmCostIcon> icon_;
    rt::Borrowed<QmTextfield> number_;

private:
    bool showFullNum_ = false;
    double standardW_ = 0;
};

// A property of a general, as wide as five figures need.
//
//     item->resetData(ProperItem::PROPERTYPE, ProperItem::XINGDONGLI, general->tl());
//     item->setIconPercent(0.4);
class ProperItem final : public PooledSprite<ProperItem, IconItemBase>
{
public:
    static constexpr auto NAME = "ProperItem";
    static constexpr int PROPERTYPE = QmCostIcon::PROPERTYPE;
    static constexpr auto ZHANLI = QmCostIcon::ZHANLI, XINGDONGLI = QmCostIcon::XINGDONGLI, SHIQI = QmCostIcon::SHIQI;

    static rt::Ref<ProperItem> getProperItem() { return take(); }
    static void disProperItem(const rt::Ref<ProperItem>& item) { giveBack(item); }

    void setIconPercent(double share) override;

protected:
    int textType() const override { return type_ == PROPERTYPE && id_ == XINGDONGLI && curPercent_ == 1 ? 2 : 1; }
    const char* defaultText() const override { return "55555"; }
    std::string numberText() const override;

private:
    double curPercent_ = 0;
};

} // namespace game
