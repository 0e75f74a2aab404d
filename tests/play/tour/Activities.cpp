// Stories, the list of activities, and the fights that it offers.
#include "tests/play/tour/Tour.h"

namespace {

const Tour tour("Activities", "",
                {
                    {.screen = "AtvStoryPlayer",
                     .way = "tap GBtnList_juQing\nframes 90\ntap Chapter_go_m1001\ntap "
                            "CirIconBase::GenCIconBtn_m1001\nrest\ntap MsgBox_0",
                     .out = "hear"},
                    {.screen = "AtvListWindow", .way = "tap GBtnList_newActList"},
                    {.screen = "AtvListWindow",
                     .picture = "welfare",
                     .way = "event m2002\ntap GBtnList_newActList\ntap TFTab::AtvItemList_tab1"},
                });

} // namespace
