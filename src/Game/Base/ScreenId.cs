namespace Orvo.Game.Base;

/// <summary>
/// The numbers of the garage's screens. Tasks, reports and the server's data name them, so they never change. A few have no screen and only stay taken:
/// Developers, Missions, Mission, PromoCode, AvatarLook, TasksPanel, Filter and ClanShop.
/// The names count too: the title of <see cref="Plate"/> is the text "screenPlate". Exceptions stand in GarageScreen.
/// </summary>
public static class ScreenId
{
    public const int None = 0, Developers = -1;
    public const int Main = 1, Tasks = 2, WheelAlignment = 3, Service = 4, CarChoice = 5, Tuning = 6;
    public const int EventPass = 11, EventPassPurchase = 12, Extensions = 17, Settings = 18, Missions = 19, Mission = 20;
    public const int OwnProfile = 21, DailyReward = 22, Room = 23, RoomList = 24, RoomCreation = 25;
    public const int Shop = 26, LastProfile = 27, ChestContent = 28, BodyTuning = 29;
    public const int CarShop = 30, GamepadHelp = 32, ControllerSettings = 33, Career = 35, UpdateLog = 37, Plate = 41;
    public const int Details = 48, DetailCards = 49, RacePass = 50, RacePassRules = 51, Collections = 53, Friends = 54, PromoCode = 55;
    public const int DailySpin = 36, GameInfo = 56, Videos = 57, WheelsWorkshop = 58, AvatarLook = 59;
    public const int ClubMembership = 77, ClubDrone = 78, AvatarShop = 79;
    public const int TuningGroups = 111, TasksAtStart = 202, TasksPanel = 220, TuningItems = 222, DriveType = 233, Filter = 241;
    public const int TuningItem = 333, Neon = 334, Paint = 335, Gifts = 544, Vip = 777, ClanRoomCreation = 900;
    public const int ClanVisuals = 1000, ClanName = 1001, Clan = 1002, VersusSearch = 1003, ClanWelcome = 1004, ClanSearch = 1005;
    public const int ClanLook = 1006, ClansTable = 1007, NewClanLogo = 1008, ClanShop = 1009, NewClanLogoAgain = 1010, ClanVersus = 1011;
    public const int ClanLogo = 1012, ClanMechanic = 1013, ClanRequests = 1014, Profile = 1015, ClanCar = 1016, ClanHome = 1035;

    /// <summary>Nothing opens this screen either. CarManager decides where a player goes who has just bought a car.</summary>
    public const int AfterCarPurchase = 404;
}
