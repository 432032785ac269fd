using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Input;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.People;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;

namespace Orvo.Game.Roulettes;

/// <summary>
/// Shows prizes on the stage as they are: a car stands there, a part is on the player's own car, a figure wears the clothes. While no prize is chosen,
/// the roulette's first car stands there with somebody beside it.
/// </summary>
public sealed class PrizePreview : Component
{
    /// <summary>Degrees a second by which the stage turns by itself.</summary>
    private const float TurnSpeed = 5;
    /// <summary>How quickly a push by hand dies away.</summary>
    private const float Friction = 2.5f;

    /// <summary>The heading of a person who looks at the camera.</summary>
    private const float Front = 172;

    private static readonly Vector3 Beside = new(2.35f, 0, 2.3f), Alone = Vector3.Zero;

    private GarageCar? car;
    private CharacterView figure = null!;
    private SceneObject person = null!;
    private RouletteConfig? roulette;
    private Reward? focus;
    // What is on the stage now: the id of the car, or of the part that it shows, and that of the clothes.
    private string standing = "", worn = "";
    private readonly HandSpeed hand = new();
    private bool isWorking, isHeld;
    // Degrees a second by which the stage turns.
    private float push;
    // The stage's heading now, and when the present prize came.
    private float heading = 34, faced;

    /// <summary>The plate that turns under the car.</summary>
    public Transform Plate { get; set; } = null!;

    /// <summary>The camera that looks at the stage. It comes nearer for clothes.</summary>
    public Camera Eye { get; set; } = null!;

    /// <summary>Where the camera stands, and at what it looks, while a whole car is shown.</summary>
    public (Vector3 Place, Vector3 Aim) CarView { get; set; }
    /// <summary>The same for clothes and moves.</summary>
    public (Vector3 Place, Vector3 Aim) PersonView { get; set; }
    /// <summary>The same for a part on a car.</summary>
    public (Vector3 Place, Vector3 Aim) PartView { get; set; }

    private bool IsPersonal => focus is { Kind: RewardKind.SkinPart or RewardKind.Animation };

    public void Open(RouletteConfig open)
    {
        (roulette, focus) = (open, null);
        if (!isWorking) Follow().ByItself();
    }

    /// <summary>Shows a prize, or the whole stage for none.</summary>
    public void Focus(Reward? prize)
    {
        if (focus == prize) return;
        // A new figure first faces the player.
        (focus, faced) = (prize, heading);
        if (!isWorking) Follow().ByItself();
    }

    /// <summary>A hand takes hold of the stage, or lets it go.</summary>
    public void Hold(bool isHeld)
    {
        this.isHeld = isHeld;
        if (isHeld) hand.Begin();
        else push = hand.Value.X;
    }

    /// <summary>The hand turns the stage, by degrees.</summary>
    public void Turn(float degrees)
    {
        heading += degrees;
        hand.Add(new Vector2(degrees, 0));
    }

    protected override void OnWake()
    {
        person = new SceneObject("Person", Object);
        figure = person.Add<CharacterView>();
        person.Transform.LocalPosition = Beside;
    }

    protected override void OnFrame()
    {
        // After a hitch the stage goes on from where it was last seen.
        var time = MathF.Min(Clock.RealFrameTime, 0.1f);
        if (isHeld)
        {
            hand.Pass(time);
        }
        else
        {
            push = Maths.Lerp(push, TurnSpeed, MathF.Min(1, Friction * time));
            heading += push * time;
        }
        Plate.LocalAngles = new Vector3(0, heading, 0);
        person.Transform.LocalAngles = new Vector3(0, Front + (IsPersonal ? heading - faced : 0), 0);
        var (place, aim) = IsPersonal ? PersonView : focus is { Kind: RewardKind.Tuning } ? PartView : CarView;
        var share = 1 - MathF.Exp(-4 * time);
        Eye.Transform.Position = Vector3.Lerp(Eye.Transform.Position, place, share);
        Eye.Transform.Rotation = Quaternion.Slerp(Eye.Transform.Rotation, Maths.LookRotation(aim - Eye.Transform.Position), share);
    }

    // Shows one prize after another. Of prizes that were chosen meanwhile only the last one is shown.
    private async Task Follow()
    {
        isWorking = true;
        try
        {
            while (!IsDestroyed && roulette is { } open)
            {
                var (wish, isPersonal) = (focus, IsPersonal);
                if (isPersonal) Arrange(isPersonal: true);
                else await Stand(CarOf(open, wish));
                if (!IsDestroyed) await Dress(isPersonal ? wish!.Value : new Reward(RewardKind.SkinPart, OrvoSettings.Instance.VisualOf(open.id).Character));
                if (IsDestroyed || wish == focus && open == roulette) return;
            }
        }
        catch (OperationCanceledException)
        {
            // The stage was left.
        }
        finally
        {
            isWorking = false;
        }
    }

    private void Arrange(bool isPersonal)
    {
        car?.Object.Active = !isPersonal;
        person.Transform.LocalPosition = isPersonal ? Alone : Beside;
        // A part is shown on the car alone, without a person beside it.
        person.Active = isPersonal || focus is not { Kind: RewardKind.Tuning };
    }

    private async Task Stand((string Id, string Model, Func<CarLook> Look) wish)
    {
        if (standing != wish.Id)
        {
            var made = await GarageCar.Build(Plate, wish.Model, wish.Look);
            car?.Object.Destroy();
            (car, standing) = (made, wish.Id);
        }
        // Clothes may have been chosen while the car was being built.
        if (IsPersonal) return;
        var isNew = !car!.Object.Active;
        Arrange(isPersonal: false);
        if (isNew) car.Greet();
    }

    private async Task Dress(Reward wish)
    {
        if (figure.Skin is null) await figure.Spawn(CharacterConfig.Stock(0, SkinType.Male));
        if (IsDestroyed) return;
        if (wish.Kind == RewardKind.Animation)
        {
            if (wish.Id.Split('_') is [var group, var number] && Enum.TryParse<CharacterAnimationGroup>(group, out var kind)) figure.PlayAnimation(kind, int.Parse(number));
            return;
        }
        if (worn == wish.Id) return;
        worn = wish.Id;
        if (wish.Id.StartsWith("preset-", StringComparison.Ordinal)) await figure.SetPresetById(wish.Id);
        else
        {
            // A single garment is seen best on plain wear.
            await figure.ApplyBaseConfig(CharacterConfig.Stock(0, wish.Id.StartsWith("Female", StringComparison.Ordinal) ? SkinType.Female : SkinType.Male));
            if (!IsDestroyed) await figure.SetPartById(wish.Id);
        }
    }

    /// <summary>
    /// The car that stands on the stage for a prize: one with that part, or that car itself. For anything else it is the roulette's first car, and the dearest
    /// car of the game if the roulette has none.
    /// </summary>
    private static (string Id, string Model, Func<CarLook> Look) CarOf(RouletteConfig open, Reward? wish)
    {
        if (wish is { Kind: RewardKind.Tuning } part && ShopParts.Find(part.Id) is { } found)
        {
            // The only model that the part fits; null for a part that fits all. The player's own car shows it if it can.
            var model = OrvoSettings.Economy.TuningItems[part.Id].Car;
            var own = CarPark.Now.Current;
            return own is not null && (model is null || model == own.carName)
                ? (part.Id, own.carName, () => With(CarLook.Own(own), found))
                : (part.Id, model ?? CarList.All[0].Id, () => With(CarLook.Stock(model ?? CarList.All[0].Id), found));
        }
        var prize = wish is { Kind: RewardKind.CarPack } won ? won.Id : open.slots.Find(static slot => slot.reward.Type == RewardType.CarPack)?.reward.Value;
        return prize is not null && OrvoSettings.Economy.Pack(prize) is { } pack ? (pack.id, pack.GetCarId(), () => CarLook.Of(pack))
            : (CarList.All[^1].Id, CarList.All[^1].Id, static () => CarLook.Stock(CarList.All[^1].Id));
    }

    private static CarLook With(CarLook look, ShopPart part)
    {
        return part.Kind switch
        {
            TunningType.discs => look with
            {
                Front = look.Front with { Rim = new Rim(part.Group, part.Index) },
                Rear = look.Rear with { Rim = new Rim(part.Group, part.Index) },
            },
            TunningType.vnl => look with { FirstVinyl = Picture(DecalLayer.FirstVinyl) },
            TunningType.tex => look with { Texture = Picture(DecalLayer.Texture) },
            TunningType.tires => look with { Front = look.Front with { Tyres = part.Index }, Rear = look.Rear with { Tyres = part.Index } },
            _ => PartPlace.Of(part.Kind) is null ? look : look.With(part.Kind, part.Index),
        };

        Decal Picture(DecalLayer layer)
        {
            var path = part.PictureOn(look.Model);
            return new Decal(path, look.ColorFor(path, Color.White, layer), IsPaint: false);
        }
    }
}
