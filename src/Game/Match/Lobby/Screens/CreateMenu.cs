using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Sets up a room of the player's own: what map it is for, how many players may come, and which.</summary>
[OnScreens(ScreenId.RoomCreation)]
internal sealed partial class CreateMenu : Component, IScreenPart
{
    /// <summary>The numbers of the hints that explain the switches.</summary>
    private const int PasswordHint = 0, CollisionsHint = 1, MembersHint = 2;
    private RoomSettings settings = new();
    private ModeCard mode = null!;
    private IReadOnlyList<Maps> maps = [];
    private IReadOnlyList<int> routes = [];
    private TrainingBlocking hints = null!;

    public void Open(ScreenVisit visit)
    {
        // A player who comes back because his room did not open, or from the club, goes on with what he has typed.
        if (visit.From != ScreenId.RoomList) return;
        // The player's own name is suggested, so that his friends find the room.
        nameInput.Text = Identity.Now.DisplayName ?? "";
        passwordInput.SetSilently("");
        passwordInput.Object.Active = false;
        passwordToggle.SetSilently(false);
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        hints = Object.Add<TrainingBlocking>(made => (made.Collision, made.Premium) = (collisionToggle, premiumToggle));
    }

    protected override void OnEnabled()
    {
        mode = RoomListController.Card;
        modeText.Text = RoomTexts.Of(mode.Type.ToString());
        LoadRoomSettingsFromPrefs();
        ShowMapsInCreateMenu();
    }

    private void LoadRoomSettingsFromPrefs()
    {
        settings = RoomSettings.Of(mode.Type);
        var isMember = RoomListController.IsMember;
        premiumToggle.Object.Active = mode.IsEndless && (isMember || MoneyOffers.AreShown);
        premiumToggle.SetSilently(isMember && settings.isPremium);
        // In modes for teams the same switch makes two teams.
        collisionToggle.Object.Active = mode.IsEndless || mode.MayHaveTeams;
        collisionToggle.Says(mode.MayHaveTeams ? "twoTeams" : "collisionsOff");
        collisionToggle.SetSilently(settings.isCollisionOff);
        classRow.Object.Active = !mode.LendsCars;
        SetClasses((settings.lowClass, settings.highClass));
        seats.Range = ModePlaces.PlayersOf(mode.Type);
        seats.Value = FewPlayers.SeatsFor(mode.Type, settings.playersCount, RoomClient.Current.PlayersOnline);
    }

    // The player's own car must fit into his room.
    private void SetClasses((float Low, float High) range)
    {
        var own = (int)OwnCar.Class;
        (settings.lowClass, settings.highClass) = (Math.Min((int)range.Low, own), Math.Max((int)range.High, own));
        classSlider.SetSilently((settings.lowClass, settings.highClass));
        classText.Text = IsForAll ? RoomTexts.Of("allClasses") : RoomTexts.ClassesOf((CarClass)settings.lowClass, (CarClass)settings.highClass);
    }

    private bool IsForAll => settings is { lowClass: (int)CarClass.D, highClass: (int)CarClass.S };

    private void ShowMapsInCreateMenu()
    {
        mapCards.Object.DestroyChildren();
        maps = ModePlaces.MapsOf(mode.Type);
        mapCards.Holds([.. maps.Select(map => MapCard(map, mode.GamesOf(map)))]);
        mapCards.SetSilently(0);
        ChangeMapInCreateMenu(0);
    }

    private void ChangeMapInCreateMenu(int place)
    {
        routeCards.Object.DestroyChildren();
        routes = mode.RoutesOf(maps[place]);
        routeCards.Holds([.. routes.Select(route => mode.HasCourses ? CourseCard(maps[place], route) : RouteCard(maps[place], route))]);
        routeCards.SetSilently(0);
        routeSection.Object.Active = routes.Count > 0;
    }

    private void ShowPassword(bool isLocked)
    {
        passwordInput.Object.Active = isLocked;
        if (!isLocked) return;
        passwordInput.StartTyping();
        hints.ShowTrainingNotification(PasswordHint);
    }

    private void ExplainCollisions(bool isOff)
    {
        if (mode.IsEndless) hints.ShowTrainingNotification(CollisionsHint);
    }

    private void CheckPremium(bool isOn)
    {
        if (!isOn || RoomListController.IsMember)
        {
            hints.ShowTrainingNotification(MembersHint);
            return;
        }
        // A player who is not a member is shown the club instead.
        premiumToggle.SetSilently(false);
        Current<IGarageScreens>.It?.SwitchScreen(ScreenId.ClubMembership);
    }

    private void CreateRoom()
    {
        // Without a password the room would be open to everybody, which the player does not want.
        if (passwordToggle.Value && passwordInput.Text.Length == 0)
        {
            AnimationManager.ShowRefusal(RoomTexts.Of("passwordInput"));
            passwordInput.StartTyping();
            return;
        }
        settings.isCollisionOff = collisionToggle.Value;
        settings.isPremium = premiumToggle.Value;
        settings.playersCount = seats.Value;
        settings.Keep(mode.Type);
        RoomListController.instance!.CreateRoom(new CreateRoomSettings(Store.Main.GetInt(SettingKeys.Country), OwnCar.Class.ToString())
        {
            RoomName = nameInput.Text,
            GameType = mode.Type,
            Map = maps[mapCards.Value],
            PathId = routes.ElementAtOrDefault(routeCards.Value),
            MiniGame = mode.GameOn(maps[mapCards.Value]),
            MaxPlayers = settings.playersCount,
            Password = passwordToggle.Value ? passwordInput.Text : "",
            IsPremium = settings.isPremium,
            IsCollisionOff = mode.IsEndless && settings.isCollisionOff,
            IsCommandGame = mode.MayHaveTeams && settings.isCollisionOff,
            CarClass = IsForAll || mode.LendsCars ? null : ((CarClass)settings.lowClass, (CarClass)settings.highClass),
        });
    }
}
