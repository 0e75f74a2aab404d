// What the screens of one general offer to other families: their names and their parameters.
#pragma once

#include "sections/general/GenCommands.h"
#include "sections/general/GenDetail.h"
#include "sections/general/GenFightDetail.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenResetBoxes.h"
#include "sections/general/GenRiseWindows.h"
#include "sections/general/GenSkillDetail.h"
#include "sections/general/GeneralDaYaQunChenBox.h"
#include "sections/general/GeneralDetailNewBox.h"
#include "sections/general/GeneralFuMoBox.h"
#include "sections/general/GeneralJiaChengPXBox.h"
#include "sections/general/GeneralQiQieSkillBox.h"
#include "sections/general/GeneralXiuZhengBox.h"
#include "sections/general/ModifyGenNameWin.h"
