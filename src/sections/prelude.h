// What nearly every screen, widget and test of the client uses, compiled once. A change to any of these headers builds
// all of those anew, so only what has come to rest belongs here.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "basic/language/Languages.h"
#include "component/UiBaseConfig.h"
#include "core/DownPopWinMod.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "runtime/app/Stage.h"
#include "runtime/common.h"
#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/user/UserData.h"
