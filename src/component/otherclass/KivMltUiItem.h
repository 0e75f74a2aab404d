// A node in the content of a scroll panel: it holds a value or other nodes, and is built only when it first comes into
// view. Its size and what it shows come from hooks:
//
//     struct Parts { rt::Borrowed<QmImage> card = QmImage::borrow("fk_card0", NAME); };
//     void Shop::fill(KivMltUiItem& node) { node.addChild(node.extraUiObj<Parts>().card.ref()); ... node.itemDt() ... }
//
//     const MltUiHooks hooks{.size = rt::handler(&cardSize), .refresh = rt::handler(this, &Shop::fill)};
//     root->addToVecMulti(good, hooks)->moveTo(x, y);
//
// Out of view it is merely invisible. Errors of hooks are logged.
#pragma once

#include "component/base/PooledDisplay.h"
#include "runtime/display/Quad.h"
#include "utils/DelayCall.h"

#include <typeindex>

namespace game {

class KivMltUiItem;

inline bool overlap(const rt::Rect& one, const rt::Rect& other) // touching is not enough
{
    return one.x < other.right() && other.x < one.right() && one.y < other.bottom() && other.y < one.bottom();
}

struct MltUiHooks
{
    using Hook = rt::Handler<void(KivMltUiItem& node)>;
    // "began", "ended", "upOut" and "click", of the whole node (key "itemBack") and of what addTouch has added.
    using Touch = rt::Handler<void(const rt::Key& key, const rt::Key& type, int x, int y, KivMltUiItem& node)>;

    rt::Handler<rt::Point(const KivMltUiItem& node)> size = {}; // width and height
    Hook refresh = {};                                          // whenever it is shown or refreshed
    Hook hide = {};
    Hook dispose = {}; // before its extraUiObj goes
    Touch touch = {};
};

class KivMltUiItem : public PooledDisplay<KivMltUiItem>
{
public:
    static constexpr auto NAME = "KivMltUiItem", BACK_KEY = "itemBack";

    // --- What it is
    static rt::Ref<KivMltUiItem> getChildItemUiBase(const rt::Value& value, const MltUiHooks& hooks = {});
    static rt::Ref<KivMltUiItem> getItemDtVecMultiUi(const MltUiHooks& listHooks = {}, const rt::Value& values = {},
                                                     const MltUiHooks& itemHooks = {});
    void resetChildItemType(const rt::Value& value, const MltUiHooks& hooks = {}) { reset(single, value, hooks); }
    void resetObjectType(const MltUiHooks& hooks = {}) { reset(object, {}, hooks); } // children by key
    void resetVectorType(const MltUiHooks& hooks = {}) { reset(vector, {}, hooks); } // children by index
    bool isItemChild() const { return type_ == single; }
    bool isObject() const { return type_ == object; }
    bool isVector() const { return type_ == vector; }
    const rt::Value& itemDt() const { return itemDt_; }

    // --- Children, which go back to their pool with it. A value is wrapped in a node. The first one lies on top.
    using Node = rt::Ref<KivMltUiItem>;
    Node addToVecMulti(const Node& child);
    Node addToVecMulti(const rt::Value& value, const MltUiHooks& hooks);
    Node addToObjectMulti(const rt::Key& key, const Node& child);
    Node addToObjectMulti(const rt::Key& key, const rt::Value& value, const MltUiHooks& hooks);
    int childLen() const { return int(nodes_.size()); }
    Node getIndexChild(int index) const; // none when there is no such child
    Node getKeyChild(const rt::Key& key) const;
    Node parentMultiUi() const { return parentNode_.lock(); }
    virtual int childIndex() const { return childIndex_; } // -1 unless its parent is a vector
    const rt::Key& childKey() const { return childKey_; }

    // --- The widgets of its owner: a struct of them, made at the first call and kept until the node is disposed. One
    // that has a constructor for a sprite is given the node, to put its widgets there. Each type is kept by itself.
    template <class Parts>
    Parts& extraUiObj()
    {
        if (auto* kept = findExtraUiObj<Parts>()) return *kept;
        std::shared_ptr<Parts> made;
        if constexpr (!std::is_aggregate_v<Parts> && std::constructible_from<Parts, KivMltUiItem&>)
            made = std::make_shared<Parts>(*this);
        else
            made = std::make_shared<Parts>();
        extras_.emplace_back(typeid(Parts), made);
        return *made;
    }
    template <class Parts>
    Parts* findExtraUiObj() const // none before it is made
    {
        return static_cast<Parts*>(findExtra(typeid(Parts)));
    }
    template <class Parts>
    void dropExtraUiObj()
    {
        dropExtra(typeid(Parts));
    }

    // --- Showing
    void doShowFun(); // now, with all its children; or again
    void setParentViewRect(double x, double y, double width,
                           double height); // from the next frame on, while in this view

    // --- Touches. An area is in the coordinates of the display's parent.
    void addTouch(rt::Node2D* display, const rt::Key& key, double x, double y, double width, double height);
    void removeTouch(rt::Node2D* display);
    void resetTouchItemBack(const rt::Key& key = BACK_KEY); // with its present size

    // --- The size is what the hook says.
    double width() const override { return size().x; }
    double height() const override { return size().y; }
    void setWidth(double) override {}
    void setHeight(double) override {}
    void setScaleX(double) override {}
    void setScaleY(double) override {}

protected:
    virtual rt::Point size() const { return hooks_.size(*this); }
    virtual void refreshUi();
    virtual void doExtraRefreshUiFun() { run(hooks_.refresh); }
    virtual void doExtraHideUiFun() { run(hooks_.hide); }
    virtual void doExtraDisposeUiFun() { run(hooks_.dispose); }
    virtual void doExtraTouchEvtFun(const rt::Key& key, const rt::Key& type, int x, int y);

    void initUiFun() override;
    void initEvtFun() override { resetTouchItemBack(); }
    void showFun() override;
    void hideFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;
    void disposeFun() override;
    void draw(rt::Renderer2D& renderer) override;

    rt::Value itemDt_;

private:
    enum Type
    {
        single,
        object,
        vector
    };

    void reset(Type type, const rt::Value& value, const MltUiHooks& hooks);
    Node adopt(const Node& child);
    void* findExtra(std::type_index type) const;
    void dropExtra(std::type_index type);
    void checkView();
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    void run(MltUiHooks::Hook hook);

    Type type_ = single;
    MltUiHooks hooks_;
    std::vector<Node> nodes_;
    rt::Weak<KivMltUiItem> parentNode_;
    int childIndex_ = -1;
    rt::Key childKey_;
    std::vector<std::pair<std::type_index, std::shared_ptr<void>>> extras_;
    rt::Ref<rt::Quad> back_;
    std::optional<rt::Rect> view_; // none: it shows its children itself
    DelayCall::Key checkKey_ = 0;  // while a check of the view is due
};

} // namespace game
