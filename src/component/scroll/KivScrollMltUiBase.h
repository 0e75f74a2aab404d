// A scroll panel whose content is one tree of KivMltUiItem, each of which is built when it first comes into view. For
// grids with headings, or with cells of several sizes; ScrollMltUiDisplay.h shows the use.
#pragma once

#include "component/otherclass/KivMltUiItem.h"
#include "component/scroll/KivScrollUiBase.h"

namespace game {

class KivScrollMltUiBase : public PooledDisplay<KivScrollMltUiBase, KivScrollUiBase>
{
public:
    static constexpr auto NAME = "KivScrollMltUiBase";
    using Node = KivMltUiItem::Node;

    // --- The root, which is made at its first use. Its size is that of the content.
    const Node& mulityUiBase();
    void resetVectorType(const MltUiHooks& hooks = {}) { mulityUiBase()->resetVectorType(hooks); }
    void resetObjectType(const MltUiHooks& hooks = {}) { mulityUiBase()->resetObjectType(hooks); }
    Node addToVecMulti(const Node& child) { return mulityUiBase()->addToVecMulti(child); }
    Node addToVecMulti(const rt::Value& value, const MltUiHooks& hooks)
    {
        return mulityUiBase()->addToVecMulti(value, hooks);
    }
    Node addToObjectMulti(const rt::Key& key, const Node& child)
    {
        return mulityUiBase()->addToObjectMulti(key, child);
    }
    Node addToObjectMulti(const rt::Key& key, const rt::Value& value, const MltUiHooks& hooks)
    {
        return mulityUiBase()->addToObjectMulti(key, value, hooks);
    }
    int childLen() const { return root_ ? root_->childLen() : 0; }
    Node getIndexChild(int index) const { return root_ ? root_->getIndexChild(index) : nullptr; }
    Node getKeyChild(const rt::Key& key) const { return root_ ? root_->getKeyChild(key) : nullptr; }
    void addTouch(rt::Node2D* display, const rt::Key& key, double x, double y, double width, double height)
    {
        mulityUiBase()->addTouch(display, key, x, y, width, height);
    }
    void removeTouch(rt::Node2D* display) { mulityUiBase()->removeTouch(display); }

    void doShowFun() { showing() ? refreshUi() : show(); } // when the tree stands
    void disMultiUiAndHide();                              // gives it back, to begin another

    // Without a scroll area it is as large as its root.
    double width() const override { return isScrollExist() || !root_ ? scrollW() : root_->width(); }
    double height() const override { return isScrollExist() || !root_ ? scrollH() : root_->height(); }

protected:
    void refreshUi() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    void checkView();

    rt::Borrowed<KivMltUiItem> root_;
    std::optional<rt::Rect> toldView_;
    DelayCall::Key checkKey_ = 0;
};

} // namespace game
