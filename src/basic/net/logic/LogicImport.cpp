#include "basic/net/logic/LogicImport.h"

#include "basic/net/NetworkBasic.h"
#include "basic/net/logic/CacheEditor.h"
#include "basic/net/logic/Logic212Editor.h"

namespace game {

void enterLogicEditors()
{
    for (const CacheRow& row : CacheEditor::rows())
        NetworkBasic::addEditor(row.logic, rt::make<CacheEditor>(row));

    // Answers that bring nothing but the time.
    for (const int logic : {91, 128})
        NetworkBasic::addEditor(logic, rt::make<LogicEditorBase>());

    NetworkBasic::addEditor(212, rt::make<Logic212Editor>());
}

} // namespace game
