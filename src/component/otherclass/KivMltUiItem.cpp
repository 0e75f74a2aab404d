/*
 * Builds a tree of nodes that wrap values or other nodes and asks hooks for their size and
 * content. A node is shown either at once, by doShowFun, which passes on to its children, or by
 * setParentViewRect, which puts off a check by a frame and shows the node if it overlaps the view.
 * Both ways lead to refreshUi, which adds the children and then runs the refresh hook. Disposal
 * returns the children to their pool and clears what the node was given.
 */
#include "component/otherclass/KivMltUiItem.h"

#include "runtime/display/Renderer2D.h"
#include "utils/events/TouchObjects.h"

namespace game {

// --- What it is

KivMltUiItem::Node KivMltUiItem::getChildItemUiBase(const rt::Value& value, const MltUiHooks& hooks)
{
    const Node node = getObject();
    node->resetChildItemType(value, hooks);
    return node;
}

KivMltUiItem::Node KivMltUiItem::getItemDtVecMultiUi(const MltUiHooks& listHooks, const rt::Value& values,
                                                     const MltUiHooks& itemHooks)
{
    const Node node = getObject();
    node->resetVectorType(listHooks);
    for (const auto& value : values.items())
        node->addToVecMulti(value, itemHooks);
    return node;
}

void KivMltUiItem::reset(Type type, const rt::Value& value, const MltUiHooks& hooks)
{
    type_ = type;
    itemDt_ = value;
    hooks_ = hooks;
    init();
}

// --- Children

KivMltUiItem::Node KivMltUiItem::addToVecMulti(const Node& child)
{
    if (!isVector()) throw rt::Error("只有Vector类型才可以使用addToVecMulti方法");
    // The next free index: the third child gets 2.
    child->childIndex_ = childLen();
    return adopt(child);
}

KivMltUiItem::Node KivMltUiItem::addToVecMulti(const rt::Value& value, const MltUiHooks& hooks)
{
    return addToVecMulti(getChildItemUiBase(value, hooks));
}

KivMltUiItem::Node KivMltUiItem::addToObjectMulti(const rt::Key& key, const Node& child)
{
    if (!isObject()) throw rt::Error("只有Object类型才可以使用addToObjectMulti方法");
    if (getKeyChild(key)) throw rt::Error("禁止重复添加！！！");
    child->childKey_ = key;
    return adopt(child);
}

KivMltUiItem::Node KivMltUiItem::addToObjectMulti(const rt::Key& key, const rt::Value& value, const MltUiHooks& hooks)
{
    return addToObjectMulti(key, getChildItemUiBase(value, hooks));
}

KivMltUiItem::Node KivMltUiItem::adopt(const Node& child)
{
    // Held weakly, since the parent owns the child and a strong link back would keep both alive.
    child->parentNode_ = this;
    return nodes_.emplace_back(child);
}

KivMltUiItem::Node KivMltUiItem::getIndexChild(int index) const
{
    return index >= 0 && index < childLen() ? nodes_[std::size_t(index)] : nullptr;
}

KivMltUiItem::Node KivMltUiItem::getKeyChild(const rt::Key& key) const
{
    const auto found = std::ranges::find(nodes_, key, &KivMltUiItem::childKey);
    // An empty key finds nothing, even where a child has no key of its own.
    return key && found != nodes_.end() ? *found : nullptr;
}

// --- The widgets of its owner

void* KivMltUiItem::findExtra(std::type_index type) const
{
    const auto found = std::ranges::find(extras_, type, &decltype(extras_)::value_type::first);
    return found == extras_.end() ? nullptr : found->second.get();
}

void KivMltUiItem::dropExtra(std::type_index type)
{
    const auto all = extras_; // the widgets go when the list is in order again
    std::erase_if(extras_, [type](const auto& extra) { return extra.first == type; });
}

// --- Showing

void KivMltUiItem::doShowFun()
{
    // Without a view the node shows its children itself, and a check still due does nothing.
    view_.reset();
    showing() ? refreshUi() : show();
}

void KivMltUiItem::setParentViewRect(double x, double y, double width, double height)
{
    view_ = rt::Rect{x, y, width, height};
    // One check at a time: further calls before it runs merely replace the view it will use.
    if (!checkKey_) checkKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &KivMltUiItem::checkView), 1);
    // Children are placed relative to this node: with its x at 30, a view at 100 is at 70 for
    // them.
    for (auto node = nodes_.rbegin(); node != nodes_.rend(); ++node)
        (*node)->setParentViewRect(x - this->x(), y - this->y(), width, height);
}

void KivMltUiItem::checkView()
{
    checkKey_ = 0;
    if (!view_) return;
    const bool isInView = overlap(*view_, {x(), y(), width(), height()});
    if (isInView) show();
    setVisible(isInView);
}

void KivMltUiItem::refreshUi()
{
    if (!showing()) return;
    const auto nodes = nodes_; // a hook may change them
    // Goes backwards so that the first child is added last and lies on top; stops if a child's
    // hook hides this node.
    for (auto node = nodes.rbegin(); node != nodes.rend() && showing(); ++node) {
        addChild(*node);
        // With a view, each child waits for its own check instead.
        if (!view_) (*node)->doShowFun();
    }
    if (!showing()) return;
    back_->resize(width(), height());
    doExtraRefreshUiFun();
}

void KivMltUiItem::draw(rt::Renderer2D& renderer)
{
    const auto drawn = [&] { PooledDisplay::draw(renderer); };
    isItemChild() ? renderer.drawWhole(*this, drawn) : drawn();
}

// --- Steps

void KivMltUiItem::initUiFun()
{
    // Transparent and at the bottom, it carries the touches of the whole node.
    back_ = rt::make<rt::Quad>(2, 2, 0);
    back_->setAlpha(0);
    insertChild(back_, 0);
}

void KivMltUiItem::showFun()
{
    PooledDisplay::showFun();
    refreshUi();
}

void KivMltUiItem::hideFun()
{
    doExtraHideUiFun();
    PooledDisplay::hideFun();
}

void KivMltUiItem::disposeEvtFun()
{
    TouchObjects::remove(back_.get());
    PooledDisplay::disposeEvtFun();
}

void KivMltUiItem::disposeUiFun()
{
    doExtraDisposeUiFun();
    removeChild(std::exchange(back_, nullptr));
}

void KivMltUiItem::disposeFun()
{
    PooledDisplay::disposeFun();
    // A check still due must not run on a node that lies in the pool.
    DelayCall::dlt(std::exchange(checkKey_, 0));
    std::exchange(extras_, {});
    // Emptied before the children go back, so that their dispose hooks find no half-cleared list.
    const auto nodes = std::exchange(nodes_, {});
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
        disObject(*node);
    type_ = single;
    itemDt_ = {};
    hooks_ = {};
    view_.reset();
    parentNode_ = {};
    childIndex_ = -1;
    childKey_ = {};
}

// --- Touches and hooks

void KivMltUiItem::addTouch(rt::Node2D* display, const rt::Key& key, double x, double y, double width, double height)
{
    TouchObjects::add(display, NAME, key, {x, y, width, height}, rt::handler(this, &KivMltUiItem::onTouch));
}

void KivMltUiItem::removeTouch(rt::Node2D* display) { TouchObjects::remove(display); }

// Takes the size as it is now; call it again when the size hook's answer changes.
void KivMltUiItem::resetTouchItemBack(const rt::Key& key) { addTouch(back_.get(), key, 0, 0, width(), height()); }

void KivMltUiItem::onTouch(const rt::Key& key, const rt::Key& type, int x, int y)
{
    if (type != TouchType::MOVED) doExtraTouchEvtFun(key, type, x, y);
}

void KivMltUiItem::doExtraTouchEvtFun(const rt::Key& key, const rt::Key& type, int x, int y)
{
    // A copy, since the hook may dispose this node, which clears hooks_.
    const MltUiHooks::Touch hook = hooks_.touch;
    run(rt::handler(this, [&] { hook(key, type, x, y, *this); }));
}

void KivMltUiItem::run(MltUiHooks::Hook hook)
{
    // Keeps the node alive until the hook returns, even if the hook drops the last other
    // reference.
    const Node alive(this);
    rt::guarded(NAME, [&] { hook(*this); });
}

} // namespace game
