using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Films;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

/// <summary>
/// Somebody at the wheel of a car that only this client has: a driver whom the game plays, or the player himself in his first race and in his films.
/// </summary>
public sealed class BotDriver : Component
{
    /// <summary>A car of a film belongs to no match.</summary>
    private LerpCar? Car => Object.Get<LerpCar>();
    private PassengerPlacement Seats => Object.Get<PassengerPlacement>()!;

    internal DriverActor? Actor { get; private set; }

    /// <summary>What he wears.</summary>
    internal CharacterConfig Look { get; private set; } = null!;

    protected override void OnStart() => StartRoutine(Begin());

    // He may be on foot.
    protected override void OnDestroyed() => Actor.Alive()?.Object.Destroy();

    private IEnumerator Begin()
    {
        var number = Car?.BotDataInstance!.viewID;
        var avatar = CharacterFactory.CreateDriver();
        // He goes with his car, whatever becomes of it meanwhile.
        avatar.Transform.SetParent(Seats.CharactersParent.Transform, keepWorld: false);
        Actor = avatar.Add<DriverActor>();
        var skin = avatar.Get<CharacterSkin>()!;
        Look = number is null or 0 && Wardrobe.Now.Looks is not null ? PlayfabController.SelectedCharacterConfig : LookOf(number ?? 0);
        skin.InitForced(Look);
        // He dresses while his car is still being built, and is there when one sees it.
        skin.SkinParent.Active = false;
        yield return skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        while (!Seats.IsReady) yield return null;
        if (avatar.IsDestroyed) yield break;
        skin.SkinParent.Active = true;
        Actor.Begin(Object.Get<Tarvo_CarControllerV3>()!);
    }

    /// <summary>Each wears one of the catalogue's looks, in colours of his own.</summary>
    internal static CharacterConfig LookOf(int number)
    {
        var samples = OrvoDatabase.Instance.skinSamples;
        var look = new CharacterConfig(0, samples[number % samples.Count]);
        OrvoDatabase.Instance.Vary(look, new Random(number));
        return look;
    }
}
