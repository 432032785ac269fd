/*
 * Runs the flight as a state that Begin switches on and End switches off, both touching driving
 * input, camera, name tags and the rest of the interface. Begin refuses unless the car nearly
 * stands and the match lets it brake. While the object is active, OnFrame turns the camera, then
 * moves it, and ends the flight on Escape or when the car is gone. Shoot may still be saving its
 * picture after the flight has ended.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>The player leaves the wheel for a while, flies a camera around his car and takes pictures.</summary>
public sealed class PhotoFlight : Component
{
    private const int Width = 1920, Height = 1080, DroneView = 5;
    /// <summary>Metres a second, and how far the camera may go from the car.</summary>
    private const float Speed = 6, Farthest = 40;
    private const float EyeSize = 0.25f;
    /// <summary>Degrees for each pixel of a drag, and a second of a stick.</summary>
    private const float DragTurn = 0.14f, StickTurn = 110, SteepestLook = 85;
    /// <summary>Kilometres an hour at which a car as good as stands.</summary>
    private const float Standing = 10;

    private Label told = null!;
    private Image flash = null!;
    /// <summary>
    /// In degrees; pitch is positive when looking down, so a sight with Y = -0.5 gives 30. Turn
    /// rebuilds the whole rotation from these two, so they must match the camera when the flight
    /// begins.
    /// </summary>
    private float heading, pitch;
    private bool hadNames;

    private static UIObject Hud => UIObject.instance!;
    private static Tarvo_CarControllerV3? Car => MatchCarSpawner.Instance?.PlayerCarController.Alive();
    private static Transform Eye => StartCam.Instance!.droneCam.Transform;

    public void Begin()
    {
        if (Car is not { Speed: <= Standing } car || !GameManager.Instance!.currentGameMode.LocalPlayerCanHandbrakeUp())
        {
            Hud.NotificationPanel.ShowUniqueNotification(Say("photoStop"), 2);
            return;
        }
        car.HandbrakeUp();
        InputManager.Game.Actions.AreOn = false;
        Tarvo_Camera.Instance!.ChangeCamera(DroneView);
        FindView(car.Transform.Position + Vector3.UnitY);
        // Read only after FindView, which may have turned the camera; with the older sight the
        // first Turn would swing the view away from the car.
        var sight = Eye.Forward;
        (heading, pitch) = (MathF.Atan2(sight.X, sight.Z) * Maths.ToDegrees, -MathF.Asin(Math.Clamp(sight.Y, -1, 1)) * Maths.ToDegrees);
        // Read before the names are switched off, so that End can hand back the earlier state.
        hadNames = !Hud.conditionDisplayNick;
        Hud.SwitchNickname(false);
        told.Text = Say("photoHint");
        (Hud.gameUI.Active, Object.Active) = (false, true);
        Hud.congregationMode?.Object.Active = false;
    }

    /// <summary>Back to the wheel.</summary>
    public void End()
    {
        Object.Active = false;
        InputManager.Game.Actions.AreOn = true;
        Tarvo_Camera.Instance?.ChangeCamera(0);
        // A car that stands for show goes on standing.
        if (Hud.congregationMode is { IsEnabled: true }) Car?.HandbrakeUp();
        Hud.SwitchNickname(hadNames);
        Hud.IsShown = true;
        Hud.congregationMode?.Object.Active = true;
    }

    internal static PhotoFlight Make()
    {
        var made = New<PhotoFlight>("Photo flight").Fill().Hidden();
        return made.Holds(
            made.flash = Shape(Color.White.WithAlpha(0), 0, "Flash").Fill(),
            IconButton(Icon.Close, made.End, "Leave the photo mode").Pin(Place.TopRight, -40, -40),
            Column(18, across: Align.Middle).Pin(Place.Bottom, 0, 50).Holds(
                made.told = Text().Shadowed(),
                MainButton("", made.Shoot, "Take a picture").Says("photoTake")));
    }

    protected override void OnFrame()
    {
        if (Car is not { } car || Devices.WasPressed(Key.Escape))
        {
            End();
            return;
        }
        if (Devices.WasPressed(Key.Enter) || Devices.WasPressed(PadButton.South)) Shoot().ByItself();
        Turn();
        Fly(car.Transform.Position);
    }

    /// <summary>Walks around the car to the first side from which nothing hides it.</summary>
    private static void FindView(Vector3 car)
    {
        const int Sides = 8;
        // Offset and rotation are turned together, 45 degrees a side, so the car keeps its place
        // in the picture. Side 0 is the view as it stands; if all eight are blocked, the camera
        // stays there.
        var (from, sight) = (Eye.Position - car, Eye.Rotation);
        for (var side = 0; side < Sides; side++)
        {
            var turn = Maths.AxisAngle(Vector3.UnitY, side * 360f / Sides);
            var way = Vector3.Transform(from, turn);
            if (PhysicsWorld.SphereCast(car, EyeSize, way, way.Length(), out _, GameLayers.HidesCars)) continue;
            Eye.SetPose(car + way, turn * sight);
            return;
        }
    }

    private void Turn()
    {
        // The stick gives a speed and needs the frame's time: held fully for half a second it
        // turns 55 degrees. A drag is already a distance: 100 pixels turn 14 degrees, whatever the
        // frame rate.
        var turn = new Vector2(Devices.Axis(PadAxis.RightX), Devices.Axis(PadAxis.RightY)) * StickTurn * Clock.FrameTime;
        foreach (var touch in Devices.Touches)
            if (!Pointers.Owns(touch.Id)) turn += new Vector2(touch.Move.X, -touch.Move.Y) * DragTurn;
        (heading, pitch) = (heading + turn.X, Math.Clamp(pitch + turn.Y, -SteepestLook, SteepestLook));
        // Pitch is applied first, then heading about the upright axis, so the horizon stays level.
        Eye.Rotation = Maths.AxisAngle(Vector3.UnitY, heading) * Maths.AxisAngle(Vector3.UnitX, pitch);
    }

    // Neither through walls nor out of sight of the car.
    private static void Fly(Vector3 car)
    {
        var way = Eye.Right * (Keys(Key.A, Key.D) + Devices.Axis(PadAxis.LeftX)) + Vector3.UnitY * Keys(Key.Q, Key.E)
            + Eye.Forward * (Keys(Key.S, Key.W) - Devices.Axis(PadAxis.LeftY));
        // The cap at 1 keeps slanting flight from being faster: W with D has a length of 1.41 but
        // counts as 1, while a half-pushed stick still gives 3 metres a second.
        var length = Math.Min(way.Length(), 1) * Speed * Clock.FrameTime;
        // Must come before Normalize, which has no direction to give for a zero vector.
        if (length < 1e-4f) return;
        way = Vector3.Normalize(way);
        var next = Eye.Position + way * length;
        if (Vector3.Distance(next, car) > Farthest || PhysicsWorld.SphereCast(Eye.Position, EyeSize, way, length, out _)) return;
        Eye.Position = next;

        static float Keys(Key less, Key more) => (Devices.IsHeld(more) ? 1 : 0) - (Devices.IsHeld(less) ? 1 : 0);
    }

    /// <summary>Keeps what the player sees just now, without the interface.</summary>
    public async Task Shoot()
    {
        if (Camera.Main is not { } camera || Store.Folder is not { } folder) return;
        var picture = Renderer.Photograph(camera, Width, Height);
        Tween.Run(0.5f, t => flash.Color = Color.White.WithAlpha(0.8f * (1 - t)), flash).InRealTime();
        var file = Path.Combine(folder, "photos", $"{DateTime.Now:yyyy-MM-dd HH.mm.ss.f}.jpg");
        await Task.Run(() => Pictures.Save(picture, file));
        if (IsDestroyed) return;
        var saved = $"{Say("photoSaved")} {RichText.Escape(file)}";
        // Once the flight is over its own label is hidden, so the message goes to the
        // notifications.
        if (Object.Active) told.Text = saved;
        else Hud.NotificationPanel.ShowUniqueNotification(saved, 3, Icon.Picture);
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
