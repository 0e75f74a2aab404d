#include "runtime/value/Counted.h"

#include <cxxabi.h>

namespace rt {

Counted::~Counted()
{
    if (!life_) return;
    life_->object_ = nullptr;
    life_->dropHolder();
}

void Counted::endLife()
{
    if (!life_) return;
    life_->object_ = nullptr;
    std::exchange(life_, nullptr)->dropHolder();
}

// Handlers made in a destructor must still equal those made before, but call nobody: the life stays, without its
// object.
Life* Counted::life() const
{
    if (!life_) life_ = new Life(dying_ ? nullptr : const_cast<Counted*>(this));
    return life_;
}

void Counted::destroy() const
{
    dying_ = true;
    if (life_) life_->object_ = nullptr;
    count_ = 1 << 30; // references that the destructor makes and drops must not come here again
    delete this;
}

std::string typeName(const std::type_info& type)
{
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), free);
    return name ? name.get() : type.name();
}

void detail::throwEmptyRef(const std::type_info& type) { throw Error("there is no " + typeName(type) + " here"); }

} // namespace rt
