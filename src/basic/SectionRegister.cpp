#include "basic/SectionRegister.h"

#include "core/Sections.h"
#include "sections/arpgFight/ARPGFight.h"
#include "sections/atvList/AtvListWindow.h"
#include "sections/atvList/AtvStoryPlayer.h"
#include "sections/atvList/fight/CityTrainFight.h"
#include "sections/atvList/fight/FightDetailUi.h"
#include "sections/atvList/fight/FightEnemy.h"
#include "sections/atvList/ui/gangboss/GangBoss.h"
#include "sections/atvList/ui/gangboss/OpenGangBoss.h"
#include "sections/atvList/ui/worldboss/WorldBoss.h"
#include "sections/atvList/ui/worldboss/WorldBossRank.h"
#include "sections/auctionatv/AuctionAtv.h"
#include "sections/batianle/Batianle.h"
#include "sections/battle/GensFtTeamDetail.h"
#include "sections/battle/SLGBatFinalWindow.h"
#include "sections/battle/SLGBatResult.h"
#include "sections/battle/SLGBattle.h"
#include "sections/biography/BiographyEntry.h"
#include "sections/biography/BiographyWindow.h"
#include "sections/btlDengLuLiBao/BtlDengLuLiBao.h"
#include "sections/chapter/Chapter.h"
#include "sections/chatroom/ChatRoom.h"
#include "sections/choujiang/Choujiang.h"
#include "sections/city/CityDetail.h"
#include "sections/city/CityMainDetailWindow.h"
#include "sections/city/mod/ModifyCityNameWin.h"
#include "sections/cofferbarn/CofferBarn.h"
#include "sections/createcustgeneral/CreateCustGeneral.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/dianjiangtai/MultyTaskWin.h"
#include "sections/dianmao/DianMao.h"
#include "sections/drugwine/DrugWineBox2.h"
#include "sections/drugwine/DrugWineEntry.h"
#include "sections/drugwine/DrugWineGame.h"
#include "sections/drugwine/DrugWineLevelUp.h"
#include "sections/drugwine/DrugWineReward.h"
#include "sections/femaleLearnSkill/FemaleLearnSkillView.h"
#include "sections/fenghou/FengHouBoxes.h"
#include "sections/fenghou/FengHouMain2View.h"
#include "sections/fenghou/FengHouMainView.h"
#include "sections/fenghou/FengHouSectionView.h"
#include "sections/fightResult/FightResult.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/gameSetting/GameSetting.h"
#include "sections/gameSetting/PushMsgWin.h"
#include "sections/gang/GangEntry.h"
#include "sections/gang/GangListWindow.h"
#include "sections/gang/GangMainDetailWindow.h"
#include "sections/gang/ui/mod/AppointWindow.h"
#include "sections/gang/ui/mod/BuildWindows.h"
#include "sections/gang/ui/mod/FaceWindows.h"
#include "sections/gang/ui/mod/GangLogView.h"
#include "sections/gang/ui/mod/LetterWindows.h"
#include "sections/genMsgCmpt/GenMsgListMod.h"
#include "sections/genStar/GenStarBox.h"
#include "sections/genStar/GenStarView.h"
#include "sections/general/GeneralScreens.h"
#include "sections/general/slt/GenSltSetting.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/generalKuangHuaMoHua/GeneralKMRwdListBox.h"
#include "sections/generalKuangHuaMoHua/GeneralMoHuaKuangHuaView.h"
#include "sections/hecheng/EquipAndPropHechengMod.h"
#include "sections/hecheng/EquipFenjieMod.h"
#include "sections/hecheng/EquipHechengMod.h"
#include "sections/hecheng/Hecheng.h"
#include "sections/hecheng/HjCfMod.h"
#include "sections/hecheng/MaterialUpMod.h"
#include "sections/hecheng/TuzhiHechengMod.h"
#include "sections/hecheng/WupinHechengMod.h"
#include "sections/help/HelpView.h"
#include "sections/help/WebView.h"
#include "sections/horsewushuang/HorseWuShuang.h"
#include "sections/huangjinwushuang/HuangJinWuShuang.h"
#include "sections/huoyuetequan/HuoyueTequan.h"
#include "sections/jiemeiguiyuan/JieMeiGuiYuan.h"
#include "sections/leijichongzhi/LeiJiChongZhi.h"
#include "sections/libaoma/libaoma.h"
#include "sections/limitDecimation/LimitDecimation.h"
#include "sections/login/Login.h"
#include "sections/mail/MailDetail.h"
#include "sections/mail/MailListWindow.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/mainWindow/TipMainBtns.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/mainWindow/otherclass/GlobalTouchMovie.h"
#include "sections/manual/ManualEntry.h"
#include "sections/message/MiniMsgBox.h"
#include "sections/message/MovingMsgBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/WorldNotice.h"
#include "sections/otherarea/log/PvpLog.h"
#include "sections/otherarea/situation/PvpSituation.h"
#include "sections/payatv/PayAtv.h"
#include "sections/payatv/PrizeRefresh.h"
#include "sections/pei/PeiList.h"
#include "sections/prop/GenPieceDetail.h"
#include "sections/prop/GenPieceSltWindow.h"
#include "sections/prop/GoodDetail.h"
#include "sections/prop/ObjIconDetail.h"
#include "sections/prop/PropDetail.h"
#include "sections/prop/PropEntry.h"
#include "sections/prop/PropSltWindow.h"
#include "sections/prop/Shop.h"
#include "sections/prop/UGenPieceStore.h"
#include "sections/prop/UPropStore.h"
#include "sections/recruit/RecruitBox2.h"
#include "sections/recruit/RecruitEntry.h"
#include "sections/renzheng/Certification.h"
#include "sections/rwdBox/RwdListBox.h"
#include "sections/shanggutianxia/ShangGuTianXia.h"
#include "sections/shengxia/ShengXia.h"
#include "sections/shishuoxinyu/ShiShuoXinYu.h"
#include "sections/shouchong/ShouChong.h"
#include "sections/show3d/OneGenShow.h"
#include "sections/showMissList/ShowMissList.h"
#include "sections/showani/ShowAni.h"
#include "sections/slgdemo/SLGDemo.h"
#include "sections/stateYanShi/StateYanShi.h"
#include "sections/taipingyaoshu/TaiPingYaoShu.h"
#include "sections/teaching/Teaching.h"
#include "sections/tgzgsjjt/TaiGongZhiGanShuiJinJianTan.h"
#include "sections/tongqianbaocang/TongqianBaocang.h"
#include "sections/user/USocialWindow.h"
#include "sections/user/UsrDetail.h"
#include "sections/user/UsrMainDetail.h"
#include "sections/user/mod/AccountWindows.h"
#include "sections/user/mod/ModifyNickNameWin.h"
#include "sections/user/mod/ModifyPhoneNumWin.h"
#include "sections/user/mod/ModifyPlayerHead.h"
#include "sections/weiwuyouyou/WeiWuYouYou.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/upper/ChoseCity.h"
#include "sections/worldmap/upper/WittingFight.h"
#include "sections/yanwutai/YanWuTaiAddBox.h"
#include "sections/yanwutai/YanWuTaiRankFirstList.h"
#include "sections/yanwutai/YanWuTaiRankIndexRewardShow.h"
#include "sections/yanwutai/YanWuTaiRankJFList.h"
#include "sections/yanwutai/YanWuTaiRankListBox.h"
#include "sections/yanwutai/YanWuTaiRankSecondList.h"
#include "sections/yanwutai/YanWuTaiTeamBox.h"
#include "sections/yanwutai/YanWuTaiTopFiveBox.h"
#include "sections/yidaizhao/YiDaiZhao.h"
#include "sections/yuanbaoChouJiang/YuanBaoChouJiangMainView.h"
#include "sections/yuedanping/ShowJudge.h"
#include "sections/yuedanping/YueDanPing.h"

namespace game {

void SectionRegister::init()
{
    // One screen a line, with its header above.
    Sections::regist<AtvListWindow>();
    Sections::regist<AtvStoryPlayer>();
    Sections::regist<CityTrainFight>();
    Sections::regist<FightDetailUi>();
    Sections::regist<FightEnemy>();
    Sections::regist<GangBoss>();
    Sections::regist<OpenGangBoss>();
    Sections::regist<WorldBoss>();
    Sections::regist<WorldBossRank>();
    Sections::regist<BiographyEntry>();
    Sections::regist<BiographyWindow>();
    Sections::regist<BioMainTypeList>();
    Sections::regist<BottomBar>();
    Sections::regist<Chapter>();
    Sections::regist<ChatRoom>();
    Sections::regist<Choujiang>();
    Sections::regist<CityDetail>();
    Sections::regist<CityMainDetailWindow>();
    Sections::regist<CofferBarn>();
    Sections::regist<CreateCustGeneral>();
    Sections::regist<DJTMainWindow>();
    Sections::regist<DJTSetting>();
    Sections::regist<DrugWineBox2>();
    Sections::regist<DrugWineEntry>();
    Sections::regist<DrugWineGame>();
    Sections::regist<DrugWineLevelUp>();
    Sections::regist<DrugWineReward>();
    Sections::regist<FemaleLearnSkillView>();
    Sections::regist<FengHouMain2View>();
    Sections::regist<FengHouMainView>();
    Sections::regist<FengHouRewardShowView>();
    Sections::regist<FengHouSectionView>();
    Sections::regist<FengHouTeamBox>();
    Sections::regist<ModifyGFengHouKouHaoWin>();
    Sections::regist<PvpLog>();
    Sections::regist<PvpSituation>();
    Sections::regist<FightResult>();
    Sections::regist<FightShowA>();
    Sections::regist<ARPGFight>();
    Sections::regist<GameSetting>();
    Sections::regist<PushMsgWin>();
    Sections::regist<UsrMainDetail>();
    Sections::regist<ModifyNickNameWin>();
    Sections::regist<ModifyPlayerHead>();
    Sections::regist<ModifyPasswordWin>();
    Sections::regist<ModifyPhoneNumWin>();
    Sections::regist<BindEmailWin>();
    Sections::regist<Certification>();
    Sections::regist<GangEntry>();
    Sections::regist<GangListWindow>();
    Sections::regist<GangMainDetailWindow>();
    Sections::regist<GangLogView>();
    Sections::regist<GangLvUpWindow>();
    Sections::regist<AppointWindow>();
    Sections::regist<CreateWindow>();
    Sections::regist<DonateWindow>();
    Sections::regist<EditIconWindow>();
    Sections::regist<EditNameWindow>();
    Sections::regist<EmailWindow>();
    Sections::regist<WelfareWindow>();
    Sections::regist<GenDetail>();
    Sections::regist<GeneralKMRwdListBox>();
    Sections::regist<GeneralMoHuaKuangHuaView>();
    Sections::regist<GenFightDetail>();
    Sections::regist<GenMainDetailWindow2>();
    Sections::regist<GenMsgListMod>();
    Sections::regist<GenSkillDetail>();
    Sections::regist<GenStarClearFMBox>();
    Sections::regist<GenStarDianLiangBox>();
    Sections::regist<GenStarLevelUpBox>();
    Sections::regist<GenStarView>();
    Sections::regist<GenUpGradeWindow>();
    Sections::regist<GenUpPvtWindow>();
    Sections::regist<GeneralDaYaQunChenBox>();
    Sections::regist<GeneralDetailNewBox>();
    Sections::regist<GeneralFuMoBox>();
    Sections::regist<GeneralGuiYuanBox>();
    Sections::regist<GeneralJiaChengPXBox>();
    Sections::regist<GeneralQiQieSkillBox>();
    Sections::regist<GeneralSkillGuiYuanBox>();
    Sections::regist<GeneralXiuZhengBox>();
    Sections::regist<HelpView>();
    Sections::regist<libaoma>();
    Sections::regist<MailDetail>();
    Sections::regist<MailListWindow>();
    Sections::regist<ManualEntry>();
    Sections::regist<ManualMainTypeList>();
    Sections::regist<ModifyGenNameWin>();
    Sections::regist<GeneralSltWindow>();
    Sections::regist<GenSltSetting>();
    Sections::regist<GenSltWindow>();
    Sections::regist<ObjIconDetail>();
    Sections::regist<MoneyFoodEtcDetail>();
    Sections::regist<PropDetail>();
    Sections::regist<PropSltWindow>();
    Sections::regist<GenPieceDetail>();
    Sections::regist<GenPieceSltWindow>();
    Sections::regist<GoodDetail>();
    Sections::regist<PropEntry>();
    Sections::regist<Shop>();
    Sections::regist<UGenPieceStore>();
    Sections::regist<UPropStore>();
    Sections::regist<Hecheng>();
    Sections::regist<WupinHechengMod>();
    Sections::regist<EquipAndPropHechengMod>();
    Sections::regist<EquipHechengMod>();
    Sections::regist<EquipFenjieMod>();
    Sections::regist<MaterialUpMod>();
    Sections::regist<TuzhiHechengMod>();
    Sections::regist<HjCfMod>();
    Sections::regist<GlobalTouchMovie>();
    Sections::regist<LimitDecimation>();
    Sections::regist<Login>();
    Sections::regist<MiniMsgBox>();
    Sections::regist<MovingMsgBox>();
    Sections::regist<ModifyCityNameWin>();
    Sections::regist<OneGenShow>();
    Sections::regist<ShowMissList>();
    Sections::regist<GensFtTeamDetail>();
    Sections::regist<SLGBatFinalWindow>();
    Sections::regist<SLGBatResult>();
    Sections::regist<SLGBattle>();
    Sections::regist<RecruitBox2>();
    Sections::regist<RecruitEntry>();
    Sections::regist<AuctionAtv>();
    Sections::regist<Batianle>();
    Sections::regist<ShangGuTianXia>();
    Sections::regist<TaiGongZhiGanShuiJinJianTan>();
    Sections::regist<WeiWuYouYou>();
    Sections::regist<SLGDemo>();
    Sections::regist<MsgBox>();
    Sections::regist<MultyTaskWin>();
    Sections::regist<PrizeRefresh>();
    Sections::regist<PayAtv>();
    Sections::regist<HuoyueTequan>();
    Sections::regist<ShengXia>();
    Sections::regist<DianMao>();
    Sections::regist<BtlDengLuLiBao>();
    Sections::regist<TongqianBaocang>();
    Sections::regist<LeiJiChongZhi>();
    Sections::regist<ShouChong>();
    Sections::regist<PeiList>();
    Sections::regist<HorseWuShuang>();
    Sections::regist<HuangJinWuShuang>();
    Sections::regist<JieMeiGuiYuan>();
    Sections::regist<ShiShuoXinYu>();
    Sections::regist<TaiPingYaoShu>();
    Sections::regist<YiDaiZhao>();
    Sections::regist<ShowJudge>();
    Sections::regist<YueDanPing>();
    Sections::regist<RwdListBox>();
    Sections::regist<MsgBoxV1>();
    Sections::regist<StateYanShi>();
    Sections::regist<Teaching>();
    Sections::regist<TipMainBtns>();
    Sections::regist<TopBar>();
    Sections::regist<USocialWindow>();
    Sections::regist<UsrDetail>();
    Sections::regist<WebView>();
    Sections::regist<WorldMap>();
    Sections::regist<ChoseCity>();
    Sections::regist<WittingFight>();
    Sections::regist<ShowAni>();
    Sections::regist<YanWuTaiAddBox>();
    Sections::regist<YanWuTaiRankFirstList>();
    Sections::regist<YanWuTaiRankIndexRewardShow>();
    Sections::regist<YanWuTaiRankJFList>();
    Sections::regist<YanWuTaiRankListBox>();
    Sections::regist<YanWuTaiRankSecondList>();
    Sections::regist<YanWuTaiRankSecondList2>();
    Sections::regist<YanWuTaiTeamBox>();
    Sections::regist<YanWuTaiTopFiveBox>();
    Sections::regist<YuanBaoChouJiangMainView>();
    Sections::regist<WorldNotice>();
}

} // namespace game
