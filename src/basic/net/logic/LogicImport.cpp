#include "basic/net/logic/LogicImport.h"

#include "basic/net/NetworkBasic.h"
#include "basic/net/logic/CacheEditor.h"
#include "basic/net/logic/Logic212Editor.h"

namespace game {

namespace {

template <class Editor>
rt::Ref<LogicEditorBase> one()
{
    return rt::make<Editor>();
}

struct Row
{
    int logic;
    rt::Ref<LogicEditorBase> (*make)();
};

// By their numbers. The base class serves answers that bring nothing but the time; pushes that only bring cached data
// up to date stand in CacheEditor.cpp.
// clang-format off
constexpr Row editors[] = {
    {91, &one<LogicEditorBase>},
    {128, &one<LogicEditorBase>},
    {212, &one<Logic212Editor>},
};
// clang-format on

} // namespace

void enterLogicEditors()
{
    for (const CacheRow& row : CacheEditor::rows())
        NetworkBasic::addEditor(row.logic, rt::make<CacheEditor>(row));
    for (const Row& row : editors)
        NetworkBasic::addEditor(row.logic, row.make());
}

} // namespace game
