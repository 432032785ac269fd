using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Photos;

// Chooses whom the camera follows, and at whom it looks.
public sealed partial class PhotoMode
{
    private readonly List<RoomPlayer> players = [];
    private DropDown follow = null!, lookAt = null!, shake = null!;
    // Whether a list was open at the end of the last frame: the key that closes it closes nothing else.
    private bool wasListOpen;
    private TailCamera tail = null!, tailAndSight = null!;

    private RoomPlayer? Followed => players.ElementAtOrDefault(follow.Value - 1);
    private RoomPlayer? LookedAt => players.ElementAtOrDefault(lookAt.Value - 1);

    private static string NameOf(RoomPlayer player) => player.GetPropertyOfType<bool>("premium")
        ? $"<color=#{OrvoSettings.Instance.clubMembershipNickColor.ToHex()}>{PlayerLabel.NameOf(player)}</color>" : PlayerLabel.NameOf(player);

    private void FillPlayers()
    {
        players.Clear();
        players.AddRange(GameManager.Instance!.currentGameMode.listOfCars.Where(static car => !car.IsDestroyed).Select(static car => car.Owner).OfType<RoomPlayer>().Distinct());
        follow.Options = lookAt.Options = [Say("choosePlayer"), .. players.Select(NameOf)];
    }

    // Keeps the chosen players, while others come and go, and get in and out of their cars.
    private void FollowPlayers()
    {
        if (!follow.IsOpen && !lookAt.IsOpen && IsListOutdated())
        {
            var (followed, watched) = (Followed, LookedAt);
            FillPlayers();
            follow.SetSilently(followed is null ? 0 : players.IndexOf(followed) + 1);
            lookAt.SetSilently(watched is null ? 0 : players.IndexOf(watched) + 1);
            if (followed != Followed || watched != LookedAt) ChangeCameraControl();
        }
        AimCameras();
    }

    private void AimCameras()
    {
        tail.Follow = tail.LookAt = tailAndSight.Follow = PointOf(Followed);
        lookCamera.View.LookAt = tailAndSight.LookAt = PointOf(LookedAt);
    }

    private bool IsListOpen => follow.IsOpen || lookAt.IsOpen || shake.IsOpen;

    private void CloseLists()
    {
        follow.Close();
        lookAt.Close();
        shake.Close();
    }

    private bool IsListOutdated()
    {
        var at = 0;
        foreach (var car in GameManager.Instance!.currentGameMode.listOfCars)
        {
            if (car.IsDestroyed || car.Owner is not { } owner) continue;
            if (at >= players.Count || players[at++] != owner) return true;
        }
        return at != players.Count;
    }

    /// <summary>The middle of a player's car while he drives it, else the player himself.</summary>
    private static Transform? PointOf(RoomPlayer? player)
    {
        if (player is null) return null;
        var followed = People?.GetFollowed(player) ?? GameManager.Instance!.GetPlayerCar(player)?.Transform;
        // A car's own place is on the road below it, so a point in its middle is taken.
        return followed?.Object.Get<LerpCar>()?.Controller.TPCameraAnchor ?? followed;
    }

    private void ChangeCameraControl()
    {
        AimCameras();
        CameraControl next = (Followed, LookedAt) switch
        {
            (not null, not null) => followAndLook,
            (not null, null) => followCamera,
            (null, not null) => lookCamera,
            _ => drone,
        };
        if (next != control) Take(next, control.View.Transform);
        else next.Begin(control.View.Transform);
        lookToTargetB.Object.Active = next == followAndLook;
    }

    /// <summary>Switches whether the camera turns along with the player whom it follows, or keeps its direction.</summary>
    private void LookToTargetButton()
    {
        tailAndSight.Binding = tailAndSight.Binding == Binding.World ? Binding.Target : Binding.World;
        lookToTargetB.Text = tailAndSight.Binding == Binding.World ? Icon.Unlock : Icon.Lock;
        tailAndSight.Start(tailAndSight.Transform.Position, TailCamera.Behind);
    }

    // Focuses on the player at whom the camera looks, or else whom it follows. Without either it is the car in which the player himself sits. On foot it
    // is he, or his car if the setting for it is off.
    private void Focus()
    {
        var own = Settings.Booleans[BooleanKey.DofTarget] ? People?.Walker : null;
        if (!effects.Profile.DepthOfField.IsOn || (PointOf(LookedAt) ?? PointOf(Followed) ?? own ?? Seat?.Transform) is not { } target) return;
        // The side of a car that is seen is a metre nearer than its middle.
        var nearer = target.Object.GetInParents<LerpCar>() is null ? 0 : 1;
        effects.Profile.DepthOfField.FocusDistance = Math.Max(0.5f, Vector3.Distance(control.View.Transform.Position, target.Position) - nearer);
    }

    private DropDown PlayerList(string name) => DropDown([""], 0, _ => ChangeCameraControl(), name).With(list => list.MakeRow = (text, choose, isChosen) =>
    {
        var row = ListButton(text, choose, isChosen);
        if (players.Find(player => NameOf(player) == text) is not { } player) return row;
        var rank = CareerRank.Make(44);
        rank.SetRankSprite(Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas")?[$"Rank_{player.GetPropertyOfType<int>("careerMedal")}"],
            player.GetPropertyOfType<int>("careerLevel"));
        return row.Holds(rank);
    });
}
