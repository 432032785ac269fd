using Orvo.Game.Base;

namespace Orvo.Game.Garage;

/// <summary>What stands above a screen.</summary>
[Flags]
public enum Header
{
    None = 0,
    Title = 1,
    Back = 2,
    Purse = 4,
    Shop = 8,
    /// <summary>Who plays, his settings, and the way out of the game.</summary>
    Player = 16,
    All = Title | Back | Purse | Shop,
}

/// <summary>A screen that the garage can open. What is on it, its owners put there with <see cref="Widgets.OnScreensAttribute"/>.</summary>
/// <param name="Title">The key of its title.</param>
public sealed record GarageScreen(int Id, string Title, Header Header = Header.All)
{
    /// <summary>Looked at in passing: the screen below stays as it is, and the step back leads to it.</summary>
    public static bool LiesOver(int screen) => screen is ScreenId.OwnProfile or ScreenId.LastProfile or ScreenId.Shop or ScreenId.ChestContent or (>= ScreenId.ClanVisuals and <= ScreenId.ClanHome);

    public static readonly IReadOnlyDictionary<int, GarageScreen> All = new GarageScreen[]
    {
        new(ScreenId.Main, "screenGarage", Header.Player | Header.Shop | Header.Purse),
        new(ScreenId.Tasks, "screenDailyTasks"),
        new(ScreenId.WheelAlignment, "screenWheelAlignment"),
        new(ScreenId.Service, "screenService"),
        new(ScreenId.CarChoice, "screenCarChoice"),
        new(ScreenId.Tuning, "screenTuning"),
        new(ScreenId.EventPass, "screenEventPass"),
        new(ScreenId.EventPassPurchase, "screenEventPassPurchase"),
        new(ScreenId.Extensions, "screenExtensions"),
        new(ScreenId.Settings, "screenSettings", Header.Shop | Header.Purse),
        new(ScreenId.OwnProfile, "screenOwnProfile", Header.Title | Header.Back),
        new(ScreenId.DailyReward, "screenDailyReward"),
        new(ScreenId.DailySpin, "screenDailySpin", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.Room, "screenRoom", Header.Title | Header.Back),
        new(ScreenId.RoomList, "screenRoomList"),
        new(ScreenId.RoomCreation, "screenRoomCreation", Header.Title | Header.Back),
        new(ScreenId.Shop, "screenShop", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.LastProfile, "screenProfile", Header.Title | Header.Back),
        new(ScreenId.ChestContent, "screenChestContent", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.BodyTuning, "screenBodyTuning"),
        new(ScreenId.CarShop, "screenCarShop"),
        new(ScreenId.GamepadHelp, "screenGamepadHelp", Header.Shop | Header.Purse),
        new(ScreenId.ControllerSettings, "screenControllerSettings", Header.Shop | Header.Purse),
        new(ScreenId.Career, "screenCareer"),
        new(ScreenId.UpdateLog, "screenUpdateLog", Header.Title),
        new(ScreenId.Plate, "screenPlate"),
        new(ScreenId.Details, "screenDetails"),
        new(ScreenId.DetailCards, "screenDetailCards"),
        new(ScreenId.RacePass, "screenRacePass"),
        new(ScreenId.RacePassRules, "screenRacePassRules"),
        new(ScreenId.Collections, "screenCollections"),
        new(ScreenId.Friends, "screenFriends"),
        new(ScreenId.GameInfo, "screenGameInfo", Header.Title | Header.Back),
        new(ScreenId.Videos, "screenVideos"),
        new(ScreenId.WheelsWorkshop, "screenWheelsWorkshop"),
        new(ScreenId.ClubMembership, "screenClub", Header.Title | Header.Back),
        new(ScreenId.ClubDrone, "screenClubDrone", Header.Title | Header.Back),
        new(ScreenId.AvatarShop, "screenAvatarShop"),
        new(ScreenId.TuningGroups, "screenTuningGroups"),
        new(ScreenId.TasksAtStart, "screenDailyTasks"),
        new(ScreenId.TuningItems, "screenTuningItems"),
        new(ScreenId.DriveType, "screenDriveType"),
        new(ScreenId.TuningItem, "screenTuningItem"),
        new(ScreenId.Neon, "screenNeon"),
        new(ScreenId.Paint, "screenPaint"),
        new(ScreenId.Gifts, "screenGifts"),
        new(ScreenId.Vip, "screenVip"),
        new(ScreenId.ClanRoomCreation, "screenClanRoomCreation", Header.Title | Header.Back),
        new(ScreenId.ClanVisuals, "screenClanCreation"),
        new(ScreenId.ClanName, "screenClanCreation"),
        new(ScreenId.Clan, "screenClan"),
        new(ScreenId.VersusSearch, "screenVersusSearch"),
        new(ScreenId.ClanWelcome, "screenClans"),
        new(ScreenId.ClanSearch, "screenClanSearch"),
        new(ScreenId.ClanLook, "screenClanLook"),
        new(ScreenId.ClansTable, "screenClansTable"),
        new(ScreenId.LogoAtCreation, "screenClanLogo"),
        new(ScreenId.LogoWhileCreating, "screenClanLogo"),
        new(ScreenId.ClanVersus, "screenClan"),
        new(ScreenId.ClanLogo, "screenClanLogo"),
        new(ScreenId.ClanMechanic, "screenClanLevels"),
        new(ScreenId.ClanRequests, "screenClanRequests"),
        new(ScreenId.Profile, "screenProfile", Header.Title | Header.Back),
        new(ScreenId.ClanCar, "screenClanLevels"),
        new(ScreenId.ClanHome, "screenClan"),
    }.ToDictionary(static screen => screen.Id);
}
