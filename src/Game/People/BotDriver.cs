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
    /// <summary>Null for a film's car, which belongs to no match.</summary>
    private LerpCar? Car => Object.Get<LerpCar>();
    private PassengerPlacement Seats => Object.Get<PassengerPlacement>()!;

    internal DriverActor? Actor { get; private set; }

    internal CharacterConfig Look { get; private set; } = null!;

    protected override void OnStart() => StartRoutine(Begin());

    // The driver may be on foot: then he is no part of the car, and would stay behind.
    protected override void OnDestroyed() => Actor.Alive()?.Object.Destroy();

    private IEnumerator Begin()
    {
        var number = Car?.BotDataInstance!.viewID;
        var avatar = CharacterFactory.CreateDriver();
        // From now on the driver is a part of the car: if it is destroyed while he is being dressed, so is he.
        avatar.Transform.SetParent(Seats.CharactersParent.Transform, keepWorld: false);
        Actor = avatar.Add<DriverActor>();
        var skin = avatar.Get<CharacterSkin>()!;
        // The player himself is number 0 in his first race, and has no number in a film.
        Look = number is null or 0 && Wardrobe.Now.Looks is not null ? PlayfabController.SelectedCharacterConfig : LookOf(number ?? 0);
        skin.InitForced(Look);
        // The driver is dressed out of sight, while the car is still being built.
        skin.SkinParent.Active = false;
        yield return skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        while (!Seats.IsReady) yield return null;
        if (avatar.IsDestroyed) yield break;
        skin.SkinParent.Active = true;
        Actor.Begin(Object.Get<Tarvo_CarControllerV3>()!);
    }

    /// <summary>What the driver or guest of this number wears: one of the catalogue's looks, in colours of his own.</summary>
    internal static CharacterConfig LookOf(int number)
    {
        var samples = OrvoDatabase.Instance.skinSamples;
        var look = new CharacterConfig(0, samples[number % samples.Count]);
        OrvoDatabase.Instance.Vary(look, new Random(number));
        return look;
    }
}
