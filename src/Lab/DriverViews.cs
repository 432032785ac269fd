using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.People;
using Orvo.Game.People.Movement;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Photographs people in each car, with the wheel turned to the left, straight on and to the right, and what the driver sees, prints how far his hands
/// are from their grips, and ends. The picture goes to --sheet FOLDER, or to the current one; --car NAME,NAME chooses some cars, --roof N gives them
/// another roof, and --wear Skirts/0,Hat/3;Outwear/2 dresses the people, each outfit once with a man and once with a woman at the wheel.
/// </summary>
[Scene("DriverViews", Furniture.None)]
public static class DriverViews
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.Day;
        new SceneObject("Photographer").Add<DriverPhotographer>();
    }
}

/// <summary>Looks into one car after the other.</summary>
public sealed class DriverPhotographer : Photographer
{
    private const int Width = 640, Height = 400;

    private static readonly (Vector3 From, Vector3 To, float Lens)[] Views =
    [
        (new(-2.6f, 1.5f, 1.2f), new(-0.2f, 0.95f, 0), 34), (new(0.3f, 1.55f, 3.4f), new(0, 0.95f, 0), 24),
        (new(2.4f, 1.25f, 0.5f), new(0, 0.85f, 0.15f), 36),
    ];

    protected override IEnumerator Shoot()
    {
        using var target = new RenderTexture(Width, Height);
        var sheet = new PictureSheet(Width, Height, Views.Length + 3);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Target, camera.Near) = (target, 0.05f);
        Stagecraft.Floor(null, 60, Vector3.Zero);
        new SceneObject("Ground").Add<BoxCollider>(static ground => (ground.Size, ground.Center) = (new Vector3(60, 1, 60), new Vector3(0, -0.5f, 0)));
        var eyes = StartCam.Create();
        eyes.ChangeCamera(Tarvo_Camera.CameraMode.FPS);
        var isManDriving = false;
        var outfits = LabOptions.Wear.Value.Split(';').SelectMany(static wear => new[] { wear, wear });
        var roof = LabOptions.Roof.Value;
        foreach (var (id, wear) in Models.SelectMany(id => outfits.Select(wear => (id, wear))))
        {
            // Men and women take turns at the wheel. The passenger is always the other.
            isManDriving = !isManDriving;
            var car = DrivenCar.Build(CarLook.Stock(id).With(TunningType.roof, roof), new Vector3(0, 0.02f, 0));
            car.externalController = true;
            var config = CarSpawner.ReadCarConfig(id)!;
            var (driver, guest) = (CharacterFactory.Create(0), CharacterFactory.Create(0));
            foreach (var person in new[] { driver, guest })
            {
                var isMale = person == driver ? isManDriving : !isManDriving;
                var type = isMale ? SkinType.Male : SkinType.Female;
                person.CharacterSkin.InitForced(new CharacterConfig(0, Look(type, wear)));
                yield return person.CharacterSkin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
                person.PoseConstructor.Player.Object.Active = true;
                var pose = person == driver ? (isMale ? config.DriverPosition : config.FemaleDriverPosition)!
                    : (isMale ? config.PassengerPositions : config.FemalePassengerPositions)[0];
                var role = person == driver ? CharacterComponentHelper.StatesType.Driver : CharacterComponentHelper.StatesType.Passenger;
                CharacterFactory.Seat(person.Object, pose, role, car.Transform, car);
                person.CharacterSkin.SetHairForState(car.Object.Get<CarSkin>()!.IsNoRoof ? CharacterComponentHelper.StatesType.Walker : role);
                person.CharacterSkin.UpdateStateType(role);
            }
            for (var view = 0; view < Views.Length; view++)
            {
                camera.Transform.Position = Views[view].From;
                camera.Transform.LookAt(Views[view].To);
                camera.FieldOfView = Views[view].Lens;
                car.steerInput = view - 1;
                // People move only while a camera draws them.
                for (var end = Clock.Time + 1.5; Clock.Time < end; camera.Render()) yield return Wait.EndOfFrame;
                var wheel = car.AnalogDashboard!;
                Console.WriteLine($"{id}, {wear}: {FromGrip(driver, wheel.leftPoint!, left: true):F3} m and {FromGrip(driver, wheel.rightPoint!, left: false):F3} m");
                sheet.Add(target.Read());
            }
            // The next pictures are taken from inside the driver's head.
            foreach (var part in (ReadOnlySpan<SkinPartType>)[SkinPartType.FaceAccessories, SkinPartType.Face, SkinPartType.Hair])
                driver.CharacterSkin.EnablePartOfSkin((int)part, false);
            camera.Transform.Position = car.Transform.PointToWorld(config.FPCameraPoint.position);
            (camera.Transform.LocalAngles, camera.FieldOfView) = (Vector3.Zero, 60);
            eyes.SetTarget(car.Object);
            foreach (var steer in (int[])[0, -1, 1])
            {
                car.steerInput = steer;
                for (var end = Clock.Time + 1; Clock.Time < end; camera.Render()) yield return Wait.EndOfFrame;
                sheet.Add(target.Read());
            }
            car.Object.Destroy();
        }
        sheet.Save(Path.Combine(LabOptions.Sheet.Value ?? ".", "drivers.png"));
    }

    private static BufferedCharacterConfig Look(SkinType type, string wear)
    {
        var look = new BufferedCharacterConfig { SkinType = type };
        foreach (var item in wear.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var (group, id) = (Enum.Parse<SkinPartGroup>(item.Split('/')[0]), int.Parse(item.Split('/')[1]));
            if (OrvoDatabase.Instance.GetCharacterCustomizationItem(type, group, id) is null) continue;
            look.SkinParts[(int)OrvoDatabase.Instance.PlaceOf(group)] = new BufferedCharacterPart(group, id);
        }
        return look;
    }

    /// <summary>Metres from the driver's left or right hand to its grip.</summary>
    private static float FromGrip(LerpCharacter driver, Transform grip, bool left)
    {
        var ik = driver.CharacterSkin.Body!.FullBodyBipedIK;
        return Vector3.Distance((left ? ik.LeftArm : ik.RightArm).End.Position, grip.Position);
    }
}
