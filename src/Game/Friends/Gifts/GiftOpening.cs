using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Society;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>Shows how a present is wrapped and flies to a friend, or how one from a friend is opened.</summary>
public sealed class GiftOpening : Component
{
    /// <summary>Over the screens and their windows, below questions and messages. Unpacking leaves the search for a match in sight, too.</summary>
    private const int WrappingLayer = 44, UnpackingLayer = 14;
    private const float ContentHeight = 300, ContentRise = 220, ShortestShake = 1.1f;

    private GiftStage stage = null!;
    private Component content = null!;
    private Image rays = null!;
    private Label name = null!;
    private Button button = null!;
    private Sparks sparks = null!;
    private bool isPressed;

    /// <summary>What the player gives goes into its box, and the box goes away.</summary>
    public static void Wrap(string giftId, string nickName) => Open(WrappingLayer, giftId, Say("giftGoesTo", nickName), static made => made.RunWrapping());

    /// <summary>What somebody has given comes out of its box, and is the player's.</summary>
    public static void Unpack(GiftData gift) => Open(UnpackingLayer, gift.giftId, Say("giftCameFrom", gift.FriendNickname), made => made.RunUnpacking(gift));

    protected override void OnDestroyed()
    {
        if (!stage.IsDestroyed) stage.Object.Destroy();
    }

    private static string Say(string key, string nickName) => LocalizationService.Instance.GetTextWithArgument(key, "<nick>", RichText.Escape(nickName));

    private static void Open(int layer, string giftId, string words, Func<GiftOpening, IEnumerator> run)
    {
        var light = ProductPicture.ColorOf(giftId);
        var made = New<GiftOpening>("Gift").Fill();
        made.stage = GiftStage.Create(light);
        Canvas.Create("Gift", layer).Joins().Holds(made.On(Theme.Ink, catches: true).Holds(
            Shape(Color.White, name: "Evening").Fill().With(back => back.Colors =
                new Gradient(new(0, Color.Lerp(Theme.Ink, light, 0.08f)), new(0.55f, Color.Lerp(Theme.Ink, light, 0.24f)), new(1, Theme.Ink))),
            made.rays = Shape(light.WithAlpha(0.1f), 420, "Light").Size(900, 900).Pin(Place.Middle).With(static glow => glow.Soft = 420),
            CameraView(made.stage.Camera).Fill(),
            made.sparks = Sparks().With(sparks => sparks.Colors = [light, Theme.Accent, Color.White]),
            made.content = Column(12, across: Align.Middle, name: "Content").Pin(Place.Middle, 0, ContentRise).Hidden().Holds(
                ProductPicture.Make(giftId, ContentHeight * 1.6f, ContentHeight)),
            Title(words, Theme.Title, align: Align.Middle, name: "Heading").Pin(Place.Top, 0, -106),
            Column(24, across: Align.Middle, name: "Foot").Pin(Place.Bottom, 0, 60).Holds(
                made.name = Title($"{StatTexts.Say(giftId)}  {GiftItem.AmountIn(giftId)}".TrimEnd(), Theme.Caption, Color.Lerp(light, Color.White, 0.4f), Align.Middle).Hidden(),
                made.button = MainButton("", () => made.isPressed = true, "Gift button").Says("unpackGift").Hidden())));
        made.FadeIn();
        made.StartRoutine(made.Play(run(made)));
    }

    private static void Play(string clip) => SoundManager.instance?.PlayClip(clip);

    private IEnumerator Play(IEnumerator moment)
    {
        try
        {
            yield return moment;
        }
        finally
        {
            if (!IsDestroyed) this.FadeOut().Then(Transform.Parent!.Object.Destroy);
        }
    }

    private IEnumerator RunWrapping()
    {
        name.Object.Active = content.Object.Active = true;
        stage.Opening = 1;
        yield return Wait.RealSeconds(0.7f);
        yield return Move(1, 0, 0.5f).With(Ease.InCubic);
        content.Object.Active = name.Object.Active = false;
        Play(OrvoSettings.Instance.confrimClickClip);
        yield return stage.Close();
        sparks.Burst(50);
        yield return Wait.RealSeconds(0.45f);
        yield return stage.Leave();
        yield return Wait.RealSeconds(0.2f);
    }

    private IEnumerator RunUnpacking(GiftData gift)
    {
        Play(OrvoSettings.Instance.inspectionOrdinaryChest);
        yield return stage.Fall();
        yield return Press();
        var receipt = Receive(gift);
        for (var time = 0f; !receipt.IsCompleted || time < ShortestShake; time += Clock.RealFrameTime)
        {
            stage.Unrest = MathF.Min(1, time / ShortestShake);
            yield return null;
        }
        stage.Unrest = 0;
        if (!receipt.Result) yield break;
        Play(OrvoSettings.Instance.openingOrdinaryChest);
        sparks.Burst(150);
        rays.Color = rays.Color.WithAlpha(0.4f);
        stage.Open();
        content.Object.Active = true;
        yield return Move(0, 1, 0.6f).With(Ease.OutBack);
        name.FadeIn();
        button.Says("thanks");
        yield return Press();
    }

    private IEnumerator Press()
    {
        isPressed = false;
        button.FadeIn();
        while (!isPressed) yield return null;
        button.Object.Active = false;
    }

    /// <summary>Moves the content between the box, at 0, and its place above it, at 1.</summary>
    private Tween Move(float from, float to, float seconds) => Tween.Run(seconds, t =>
    {
        var height = from + (to - from) * t;
        content.RectOf().Position = new Vector2(0, ContentRise * height);
        var size = MathF.Max(0.02f, height);
        content.Transform.LocalScale = new Vector3(size, size, 1);
    }, content).InRealTime();

    private static async Task<bool> Receive(GiftData gift)
    {
        var answer = await GiftManager.Now.ReceiveGift(gift);
        if (answer.Error is { } error)
        {
            Widgets.AnimationManager.ShowRefusal(Deal.Explain(error));
            return false;
        }
        await MoneyShop.Take(gift.giftId);
        if (OrvoSettings.Instance.GetGiftCategory(gift.giftId) == GiftCategory.Bundle && CarManager.instance is { } cars) await cars.CheckCarPackAfterPurchase();
        return true;
    }
}
