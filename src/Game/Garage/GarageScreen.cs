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
    /// <summary>The player's name, the settings, and the way out of the game.</summary>
    Player = 16,
    All = Title | Back | Purse | Shop,
}

/// <summary>A screen that the garage can open. The parts on it name it themselves with <see cref="Widgets.OnScreensAttribute"/>.</summary>
/// <param name="Title">The key of its title.</param>
public sealed record GarageScreen(int Id, string Title, Header Header = Header.All)
{
    /// <summary>Looked at in passing: the screen below stays as it is, and the step back leads to it.</summary>
    public static bool LiesOver(int screen) => screen is ScreenId.OwnProfile or ScreenId.LastProfile or ScreenId.Shop or ScreenId.ChestContent or (>= ScreenId.ClanVisuals and <= ScreenId.ClanHome);

    /// <summary>
    /// All screens that have a part. A screen has the whole header, and the key of its title is "screen" and its name in <see cref="ScreenId"/>; only
    /// exceptions are listed here.
    /// </summary>
    public static IReadOnlyDictionary<int, GarageScreen> All { get; } = Find(
        new(ScreenId.Main, "screenGarage", Header.Player | Header.Shop | Header.Purse),
        new(ScreenId.Tasks, "screenDailyTasks"),
        new(ScreenId.TasksAtStart, "screenDailyTasks"),
        new(ScreenId.Settings, "screenSettings", Header.Shop | Header.Purse),
        new(ScreenId.GamepadHelp, "screenGamepadHelp", Header.Shop | Header.Purse),
        new(ScreenId.ControllerSettings, "screenControllerSettings", Header.Shop | Header.Purse),
        new(ScreenId.OwnProfile, "screenOwnProfile", Header.Title | Header.Back),
        new(ScreenId.LastProfile, "screenProfile", Header.Title | Header.Back),
        new(ScreenId.Profile, "screenProfile", Header.Title | Header.Back),
        new(ScreenId.Shop, "screenShop", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.ChestContent, "screenChestContent", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.DailySpin, "screenDailySpin", Header.Title | Header.Back | Header.Purse),
        new(ScreenId.Room, "screenRoom", Header.Title | Header.Back),
        new(ScreenId.RoomCreation, "screenRoomCreation", Header.Title | Header.Back),
        new(ScreenId.ClanRoomCreation, "screenClanRoomCreation", Header.Title | Header.Back),
        new(ScreenId.UpdateLog, "screenUpdateLog", Header.Title),
        new(ScreenId.GameInfo, "screenGameInfo", Header.Title | Header.Back),
        new(ScreenId.ClubMembership, "screenClub", Header.Title | Header.Back),
        new(ScreenId.ClubDrone, "screenClubDrone", Header.Title | Header.Back),
        new(ScreenId.ClanWelcome, "screenClans"),
        new(ScreenId.ClanVisuals, "screenClanCreation"),
        new(ScreenId.ClanName, "screenClanCreation"),
        new(ScreenId.NewClanLogo, "screenClanLogo"),
        new(ScreenId.NewClanLogoAgain, "screenClanLogo"),
        new(ScreenId.ClanHome, "screenClan"),
        new(ScreenId.ClanVersus, "screenClan"),
        new(ScreenId.ClanMechanic, "screenClanLevels"),
        new(ScreenId.ClanCar, "screenClanLevels"));

    /// <summary>Logs an error for each screen without a title, before somebody opens it.</summary>
    public static void LogMissingTitles()
    {
        foreach (var screen in All.Values.Where(static screen => !LocalizationService.Instance.HasKey(screen.Title)))
            Log.Error($"The garage's screen {screen.Id} has no title: there is no \"{screen.Title}\" in content/texts.");
    }

    private static Dictionary<int, GarageScreen> Find(params GarageScreen[] others) => typeof(ScreenId).GetFields()
        .Select(static number => (Id: (int)number.GetRawConstantValue()!, number.Name))
        .Where(static screen => ScreenParts.Of(screen.Id).Count > 0)
        .ToDictionary(static screen => screen.Id, screen => Array.Find(others, other => other.Id == screen.Id) ?? new(screen.Id, "screen" + screen.Name));
}
