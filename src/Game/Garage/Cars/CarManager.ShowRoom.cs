using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Cars;

// The stand of the showroom. It holds one car, which stays until the next one is built.
public sealed partial class CarManager
{
    /// <summary>These screens leave the showroom open.</summary>
    private static readonly int[] ShowRoomScreens = [ScreenId.CarShop, ScreenId.ClubMembership, ScreenId.ClubDrone];

    /// <summary>The first view of a car in the showroom, from where it looks best: degrees round the car, and height.</summary>
    private const float BestHeading = 142, BestHeight = 0.42f;

    private GarageCar? carInShowRoomGO;
    /// <summary>Counts the cars that were asked for. One that is built too late, after another was asked for, is thrown away.</summary>
    private int standWish;
    private Tween? turningBack;

    /// <summary>What the car on the stand was built for: a model, a pack, or a car of the player's.</summary>
    private string? _spawnedCarInShowRoomId;

    /// <summary>Another car is being built for the stand (true), or the wait is over (false).</summary>
    public Signal<bool> StandWaits { get; } = new();

    /// <summary>The showroom is open in place of the garage. It may show one of the player's own cars, too: the club's award.</summary>
    public static bool inShowRoom { get; private set; }

    public GarageCar? CarInShowRoom => carInShowRoomGO.Alive();

    /// <summary>How far the podium has turned, with the car on it: -180 to 180 degrees.</summary>
    public float PodiumHeading
    {
        get;
        private set
        {
            field = Maths.DeltaAngle(0, value);
            GarageReferences.Instance?.ShowRoomPodium.Alive()?.Transform.LocalAngles = new Vector3(0, field, 0);
            CarInShowRoom?.Heading = field;
        }
    }

    /// <summary>Turns the podium on from where it stands, even if it was on its way back.</summary>
    public void TurnPodium(float degrees)
    {
        StopPodium();
        PodiumHeading += degrees;
    }

    public void StopPodium() => turningBack?.Stop();

    /// <summary>Turns podium and car to how they stood first, the shorter way round.</summary>
    public void ResetPodium()
    {
        const float Seconds = 2;
        StopPodium();
        var from = PodiumHeading;
        if (from != 0) turningBack = Tween.Run(Seconds, t => PodiumHeading = from * (1 - t), this).With(Ease.InOutCubic);
    }

    /// <summary>Opens the showroom in place of the garage.</summary>
    public void EnterShowRoom()
    {
        if (inShowRoom) return;
        inShowRoom = true;
        StartRoutine(OpenHall());
    }

    // The hall opens a frame after the screen, so that no single frame has to carry both.
    private IEnumerator OpenHall()
    {
        yield return null;
        if (!inShowRoom) yield break;
        GarageReferences.Instance?.Open(isShowRoom: true);
        if (CamGarage.Instance is { } views) (views.CurrentShowRoomCam.X.Value, views.CurrentShowRoomCam.Y.Value) = (BestHeading, BestHeight);
        if (currentCarInstance.Alive() is { } own) own.Object.Active = false;
    }

    /// <summary>Puts a car on the stand. The one that stands there already is not built again.</summary>
    /// <param name="id">What the car is shown for: a model, a pack, a bundle, or one of the player's cars.</param>
    /// <param name="look">Called once the model has been read, which a look needs.</param>
    public async Task SpawnCarInShowRoom(string id, string model, Func<CarLook> look)
    {
        var wish = ++standWish;
        if (id == _spawnedCarInShowRoomId && carInShowRoomGO.Alive() is not null)
        {
            // Another car may have been under way, which nobody waits for any more.
            StandWaits.Raise(false);
            return;
        }
        StandWaits.Raise(true);
        try
        {
            var built = await GarageCar.Build(Stage, model, look);
            // The player has chosen another car meanwhile, or has left the showroom.
            if (wish != standWish || !inShowRoom || IsDestroyed)
            {
                built.Object.Destroy();
                return;
            }
            carInShowRoomGO.Alive()?.Object.Destroy();
            (carInShowRoomGO, _spawnedCarInShowRoomId) = (built, id);
            built.Object.Active = true;
            Frame(built);
            built.Heading = PodiumHeading;
            built.Greet();
        }
        catch (Exception fault)
        {
            // The player has left the garage meanwhile: he needs no message.
            if (IsDestroyed) return;
            Log.Fault(fault, this);
            AnimationManager.ShowRefusal(Texts("carSpawnError"));
        }
        finally
        {
            if (wish == standWish) StandWaits.Raise(false);
        }
    }

    /// <summary>Shows the car of the club's present award: the player's own one, if he has it.</summary>
    public async Task UpdateClubMembershipCar()
    {
        // When the club gives no car at present, another of its cars is shown.
        var award = Passes.Now.MembershipAward?.carPack is { } id ? OrvoSettings.Economy.Pack(id.ToLowerInvariant()) : null;
        if ((award ?? OrvoSettings.Instance.carPacksForShop.FirstOrDefault(IsOfClub)) is not { } pack)
        {
            Log.Warn("The club has no car to show.");
            return;
        }
        EnterShowRoom();
        var own = CarPark.Now.Cars.Values.FirstOrDefault(car => car.carName == pack.GetCarId());
        if (own is null) await SpawnCarInShowRoom(pack.id, pack.GetCarId(), () => CarLook.Of(pack));
        else if (await ReadTuning(own)) await SpawnCarInShowRoom(own.carId, own.carName, () => CarLook.Own(own));
    }

    private void LeaveShowRoom()
    {
        if (!inShowRoom) return;
        inShowRoom = false;
        StopPodium();
        PodiumHeading = 0;
        carInShowRoomGO.Alive()?.Object.Destroy();
        (carInShowRoomGO, _spawnedCarInShowRoomId) = (null, null);
        GarageReferences.Instance?.Open(isShowRoom: false);
        if (currentCarInstance.Alive() is not { } own) return;
        own.Object.Active = true;
        Frame(own);
        own.RollIn();
    }

    private void OnScreenSwitched(int screen, int previous)
    {
        if (!ShowRoomScreens.Contains(screen)) LeaveShowRoom();
        else if (screen != ScreenId.CarShop) UpdateClubMembershipCar().ByItself();
    }

    private static bool IsOfClub(CarPackData pack) => pack.group == CarPackData.CarPackGroup.ClubMembership;
}
