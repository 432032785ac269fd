using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Photographs everything that can stand over a car, shared out among ten cars, from near and far, and ends. The pictures go to --sheet FOLDER, or to the
/// current one.
/// </summary>
[Scene("PanelsOverCars", Furniture.None)]
public static class PanelsOverCars
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.Evening;
        new SceneObject("Photographer").Add<PanelsPhotographer>();
    }
}

/// <summary>A car that is in no match, and whose driver the game made up.</summary>
public sealed class SampleRoomCar : Component, IRoomCar, ICarBot
{
    public CarSkin Shown { get; set; } = null!;
    public string Name { get; set; } = "";
    public int PopularityLv { get; set; }
    public int CareerLevel { get; set; }
    public int CareerMedalLevel { get; set; }

    public Tarvo_CarControllerV3 Controller => null!;
    public RoomPlayer? Owner => null;
    public ICarBot Bot => this;
    public bool IsInitialized => true;
    public float UntouchableTime => 0;
    public CarVFX? CarVFX => Shown.CarVFX;
    public CarUIController CarUI => field ??= CarUIController.Create(Object);
    public bool HasView => true;
    public bool IsMine { get; set; }
    public bool IsSceneView => false;
    public bool IsHighQuality => true;
    public string CarName => Shown.CarConfig.CarName;
}

public sealed class PanelsPhotographer : Photographer
{
    private static readonly string[] Names = ["Mira", "Kolya_88", "drift.king", "Ayumi", "Ó Brien", "Иванов", "xX_Turbo_Xx", "Lea", "Long name of twenty!",
        "Bo"];

    protected override IEnumerator Shoot()
    {
        using var target = new RenderTexture(1280, 720);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Near) = (50, 0.1f);
        Stagecraft.Floor(null, 200, Vector3.Zero);
        var cars = CarList.All.Take(10).Select(static (entry, i) =>
        {
            var car = CarSkin.Show(entry.Id).Object.Add<SampleRoomCar>(made =>
                (made.Name, made.PopularityLv, made.CareerMedalLevel, made.CareerLevel) = (Names[i], i * 5, i, 10 * i + 10));
            car.Shown = car.Object.Get<CarSkin>()!;
            car.IsMine = i == 0;
            car.Transform.Position = new Vector3((i % 5 - 2) * 4.2f, 0, i / 5 * -9);
            car.Transform.Angles = new Vector3(0, 200, 0);
            car.CarUI.Init(car, car.Shown.CarConfig);
            return car;
        }).ToArray();
        Dress(cars);
        var folder = LabOptions.Sheet.Value ?? ".";
        var number = 0;
        foreach (var (eye, goal) in new[] { (new Vector3(-7, 4.2f, 9), new Vector3(-2.4f, 1.4f, -2)), (new Vector3(5, 3, 11), new Vector3(2, 1.3f, -4)),
            (new Vector3(0, 12, 60), new Vector3(0, 0, -4)) })
        {
            camera.Transform.Position = eye;
            camera.Transform.LookAt(goal);
            yield return Wait.Seconds(0.9f);
            camera.Target = target;
            camera.Render();
            camera.Target = null;
            Pictures.Save(target.Read(), Path.Combine(folder, $"panels{++number}.png"));
        }
    }

    private static void Dress(SampleRoomCar[] cars)
    {
        var own = cars[0].CarUI;
        own.CarUIBooster.SetIcon(Assets.Load<Sprite>("Markers/Coin"));
        own.CarUIBooster.SetProgressbarFillAmount(0.63f);
        own.DriftUIPanelLocalPlayer.SetDriftPoints("3 480");
        own.DriftUIPanelLocalPlayer.SetProgressbarFillAmount(0.7f);
        foreach (var car in cars[1..]) car.CarUI.PlayerNamePanel.SetActive(true);
        cars[1].CarUI.CrownUIPanelRemotePlayer.SetActive(true);
        cars[2].CarUI.BombUIPanelRemotePlayer.SetActive(true);
        PartyTemplates.Register();
        foreach (var (car, sign) in ((SampleRoomCar, string)[])[(cars[1], "CrownOnRoof"), (cars[2], "BombOnRoof")])
        {
            car.CarUI.Raise(0.75f);
            Template.Create(sign, car.Object)!.Transform.LocalPosition = new Vector3(0, car.Shown.CarConfig.triggerTRS.scale.y + 0.35f, 0);
        }
        cars[3].CarUI.HuntUIPanelRemotePlayer.UpdatePanel(isMinePanel: false, gearsCount: 4, gearsToWin: 10, isHunter: false);
        cars[4].CarUI.HuntUIPanelRemotePlayer.UpdatePanel(isMinePanel: false, gearsCount: 0, gearsToWin: 10, isHunter: true, team: 1);
        cars[5].CarUI.CongregationIconPanel.SetActive(true);
        for (var emoji = 1; emoji < 16; emoji++) cars[6].CarUI.EmojiUIPanel.Enqueue(emoji);
        for (var emoji = 1; emoji < 16; emoji += 2) cars[7].CarUI.EmojiUIPanel.Enqueue(emoji);
        cars[8].CarUI.GetOrCreatePanelOfType<LivesPanel>().Show(2, 3);
        cars[9].CarUI.GetOrCreatePanelOfType<RewardPanel>().AddReward(1250, Currency.SL, null);
        cars[5].CarUI.BombCarUILocalPanel.UpdatePanel(0.4f);
        cars[6].CarUI.CrownUIPanelLocalPlayer.UpdatePanel(0.8f);
        cars[7].CarUI.HuntCarUILocalPanel.UpdatePanel(isMinePanel: true, gearsCount: 7, gearsToWin: 10, isHunter: false);
    }
}
