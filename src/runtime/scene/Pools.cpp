#include "runtime/scene/Pools.h"

namespace rt::scene {

Pool<Node>& Pools::nodes()
{
    static auto& pool = *new Pool<Node>("3D node", &Node::clear);
    return pool;
}

Pool<Container>& Pools::containers()
{
    static auto& pool = *new Pool<Container>("3D container", &Container::clear);
    return pool;
}

} // namespace rt::scene
