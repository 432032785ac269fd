using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Lobby;
using Orvo.Game.People.Fitting;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Shell.Training;
using Orvo.Game.Shop;

namespace Orvo.Places.Halls;

/// <summary>The player's garage with his car in the middle.</summary>
[Scene("Old_Garage")]
public static class OldGarage
{
    public static IEnumerable Build()
    {
        yield return Task.Run(static () =>
        {
            GarageHall.Prepare();
            CamGarage.Prepare();
        });
        OrvoDatabase.Instance.LoadCardSprites().ByItself();
        // Read early: the event's pass needs these settings, and may be the first to ask for them.
        Task.Run(static () => EventActivitiesConfig.Instance).ByItself("The event's games");
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        foreach (var part in Room(stage)) yield return part * 0.8f;
        new SceneObject("Ambience").Add<SoundEmitter>(emitter => (emitter.Event, emitter.PlaysWhenShown) = ("event:/Ambience/Garage", true));
        var cars = CarManager.Create(stage);
        // Without an account the garage shows the car that stood here last.
        if (!Identity.Now.IsLoaded)
        {
            CarPark.Now.Lend(LastCar.Model);
            cars.CreateCar(CarPark.Now.Current!).ByItself();
        }
        yield return 0.84f;
        CharacterShopController.Create(stage);
        // The tubes hang high above the avatar: without a lamp of its own his face would lie in the shadow of his brow. That lamp stands aside, so
        // that the face has a shape, and a second one draws his outline from behind.
        Lamp("Portrait light", "#FFD8AE", new Vector3(1f, 1.8f, 1.7f), 4.5f);
        if (Quality.Detail > 0) Lamp("Outline light", "#FFB27A", new Vector3(-0.9f, 2, -1), 5);
        yield return 0.88f;
        PhotonConnectManager.Create();
        RoomListController.Create();
        yield return 0.92f;
        var settings = SettingsManager.Create();
        yield return 0.96f;
        var steps = LearningController.Make();
        var screens = UiController.Create(settings, RaceInvitation.AddTo(steps));
        screens.Object.Add<ShopController>();
        screens.Object.Add<ClubMembershipManager>();
        screens.Object.Add<DailyRewardManager>();
        screens.Object.Add<GarageGiftController>();
        RateController.Create(screens);
        yield return 1f;
        // In front of all screens of the garage.
        Canvas.Create("Training", 1).Holds(steps);

        void Lamp(string name, string color, Vector3 place, float strength)
        {
            var lamp = new SceneObject(name, stage.Object);
            lamp.Transform.LocalPosition = CamGarage.AvatarPlace + place;
            var light = lamp.Add<Light>(light => (light.Kind, light.Color, light.Range, light.Strength) = (LightKind.Point, Color.Hex(color), 3, strength));
            lamp.Add<FittingLamp>(fitting => (fitting.Light, fitting.Strength) = (light, strength));
        }
    }

    /// <summary>The garage without a car, piece by piece; tells how far it is, 0 to 1.</summary>
    internal static IEnumerable<float> Room(Transform stage)
    {
        var garage = new SceneObject("Garage");
        garage.Add<Sky>().Look = GarageHall.Light;
        foreach (var part in GarageHall.Build(garage)) yield return part * 0.8f;
        foreach (var part in GarageHall.PutTools(garage)) yield return 0.8f + part * 0.15f;
        Lights(garage);
        new SceneObject("Halls").Add<GarageReferences>(halls => (halls.Garage, halls.MakeShowRoom) = (garage, ShowRoomHall.Build));
        yield return 0.95f;
        CamGarage.Create(stage);
        yield return 1;
    }

    private static void Lights(SceneObject garage)
    {
        var key = new SceneObject("Key light", garage)
            .Add<Light>(light => (light.Kind, light.Color, light.Strength, light.CastsShadows) = (LightKind.Sun, GarageHall.KeyColor, 1, true));
        key.Transform.Rotation = Maths.LookRotation(GarageHall.KeyWay);
        key.Object.Add<TubeStart>();
        // Evening light outlines the car from behind. A lamp costs time in the whole hall, so low quality does without.
        var rim = new SceneObject("Rim light", garage).Add<Light>(light =>
            (light.Kind, light.Color, light.Range, light.Angle, light.Strength) = (LightKind.Spot, Color.Hex("#8FB8FF"), 11, 80, Quality.Detail > 0 ? 60 : 0));
        rim.Transform.Position = new Vector3(-5.4f, 3.4f, 4.4f);
        rim.Transform.LookAt(new Vector3(0, 0.6f, 0));

        new SceneObject("Dust", garage).Add<Particles>(dust =>
        {
            dust.Material = new Material("Particles/Additive");
            (dust.Shape, dust.ShapeSize) = (EmitterShape.Box, new Vector3(7, 2.6f, 7));
            (dust.Rate, dust.Life, dust.Most) = (12, new Spread(7, 12), 150);
            (dust.Speed, dust.Size, dust.Color) = (new Spread(0.01f, 0.05f), new Spread(0.008f, 0.022f), Color.Hex("#FFDDB0"));
            (dust.Force, dust.ForceInWorld) = (new Vector3(0.004f, -0.004f, 0.002f), true);
            dust.ColorOverLife = new Gradient(new(0, Color.Clear), new(0.3f, Color.White.WithAlpha(0.55f)), new(0.7f, Color.White.WithAlpha(0.4f)),
                new(1, Color.Clear));
        }).Transform.Position = new Vector3(0, 1.8f, 0);
    }
}

/// <summary>Somebody comes in and switches on: the tubes flicker for a moment, then stay lit. Nothing waits for them.</summary>
internal sealed class TubeStart : Component
{
    /// <summary>How bright the tubes are until when, as shares of the whole time and not in seconds.</summary>
    private static readonly (float Until, float Light)[] Flashes = [(0.05f, 1), (0.3f, 0.12f), (0.36f, 0.8f), (0.46f, 0.2f), (0.52f, 0.9f), (0.58f, 0.5f)];

    protected override void OnStart()
    {
        var light = Object.Get<Light>()!;
        var full = light.Strength;
        Sound.Play("event:/Garage/Enter");
        Tween.Run(0.9f, t => light.Strength = full * At(t), this);
    }

    private static float At(float t)
    {
        foreach (var (until, amount) in Flashes)
            if (t < until) return amount;
        // After the last flash they warm up to their full light.
        return Maths.Lerp(0.7f, 1, (t - 0.58f) / 0.3f);
    }
}
