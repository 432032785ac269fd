using Orvo.Engine.Ui;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places.Screens;

/// <summary>
/// A screen to copy from. Here stands what happens; Showroom.Layout.cs reads as the screen looks. The car behind the
/// interface is real and turned by dragging.
/// </summary>
public sealed partial class Showroom : Component
{
    private static readonly Offer[] Offers = DataFile.Read<Offer[]>("economy/cars.json");

    private static readonly float FullCard = Offers.Max(static offer => offer.Card.Max());

    private readonly SceneObject stage = new("Stage");
    private readonly HashSet<Offer> owned = [];
    private Offer chosen = Offers[0];
    private SceneObject? car;
    private float turn = 200;

    private sealed record Offer(string Id, int SL, int GL, int[] Card)
    {
        public CarEntry Car { get; } = CarWorkshop.Cars.First(car => car.Id == Id);
        public string Price => SL > 0 ? $"<sprite=4> {RollingNumber.Grouped(SL)}" : $"<sprite=6> {RollingNumber.Grouped(GL)}";
        public Image Photo { get; set; } = null!;
        public Label Mark { get; set; } = null!;
    }

    [Sample("Showroom")]
    private static Component Make() => Kit.New<Showroom>("Showroom").Fill();

    protected override void OnWake()
    {
        this.Holds(Layout());
        silver.Jump(650_000);
        gold.Jump(120);

        new SceneObject("Sky", stage).Add<Sky>().Look = SkyLook.Evening;
        Stagecraft.Floor(stage, 3.2f, Vector3.Zero);
        var camera = new SceneObject("Camera", stage).Add<Camera>();
        camera.FieldOfView = 26;
        camera.Transform.Position = new Vector3(0, 2.1f, -12);
        camera.Transform.LookAt(new Vector3(0, 0.55f, 0));
        StartRoutine(TakePhotos());
        cards.Value = 3;
    }

    protected override void OnFrame() => car!.Transform.LocalAngles = new Vector3(0, turn += 6 * Clock.FrameTime, 0);

    protected override void OnDestroyed() => stage.Destroy();

    private void Filter(int choice)
    {
        foreach (var offer in Offers) offer.Photo.Object.GetInParents<Toggle>()!.Object.Active = choice == 0 || offer.Car.Class == Classes[choice];
    }

    private void Choose(int index)
    {
        chosen = Offers[index];
        var model = chosen.Car;
        name.Text = $"{model.Make} {model.Name}";
        about.Text = $"{model.Kind} of {model.Era}, class {model.Class}, {model.Drive}";
        for (var i = 0; i < stats.Length; i++) stats[i].RunTo(chosen.Card[i] / FullCard);
        paints.SetSilently(-1);
        Show(null);
        ShowPrice();
    }

    private void ShowPrice()
    {
        var isOwned = owned.Contains(chosen);
        var canPay = chosen.SL <= silver.Value && chosen.GL <= gold.Value;
        buy.Usable = !isOwned && canPay;
        buy.Text = isOwned ? "Yours" : $"Buy for {chosen.Price}";
        note.Text = isOwned ? "It waits in your garage." : canPay ? "Delivered to your garage at once." : "Win a few races first.";
    }

    private void Buy()
    {
        silver.Value -= chosen.SL;
        gold.Value -= chosen.GL;
        owned.Add(chosen);
        chosen.Mark.Text = "<#35C989>In your garage</color>";
        confetti.Burst();
        name.Pulse();
        ShowPrice();
    }

    private void Show(Color? paint)
    {
        car?.Destroy();
        car = CarSkin.Show(chosen.Id, stage, skin => skin.BodyC = paint ?? skin.BodyC).Object;
    }

    private IEnumerator TakePhotos()
    {
        var booth = new SceneObject("Photo booth", stage);
        booth.Transform.Position = new Vector3(0, -200, 0);
        var camera = new SceneObject("Camera", booth).Add<Camera>(made => made.Enabled = false);
        (camera.Clear, camera.BackColor, camera.FieldOfView) = (ClearMode.Color, Color.Clear, 20);
        camera.Transform.LocalPosition = new Vector3(4.9f, 1.5f, 6.4f);
        camera.Transform.LookAt(booth.Transform.Position + new Vector3(0, 0.55f, 0));
        foreach (var offer in Offers)
        {
            var model = CarSkin.Show(offer.Id, booth).Object;
            yield return null;
            offer.Photo.Sprite = new Sprite(Renderer.Photograph(camera, 360, 200));
            model.Destroy();
        }
    }
}
