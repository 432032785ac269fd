using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People;

/// <summary>Somebody who has come without a car: he dances, or watches the others drive.</summary>
internal sealed class PartyGuest : Component
{
    /// <summary>Metres within which a guest follows a car with his eyes.</summary>
    private const float Sight = 45;

    /// <summary>What watching guests do; every second one dances.</summary>
    private static readonly string[] Watching = ["Films", "Placed", "Points"];

    /// <summary>Decides what the guest wears, whether he dances or watches, and with which dance he begins.</summary>
    public int Number { get; set; }

    protected override void OnStart() => Arrive().ByItself();

    private async Task Arrive()
    {
        var view = Object.Add<CharacterView>();
        await view.Spawn(BotDriver.LookOf(Number));
        if (IsDestroyed) return;
        var moves = view.Skin!.Object.Get<CharacterAnimationController>()!;
        if (Number % 2 == 0)
        {
            StartRoutine(Dance(moves));
            return;
        }
        moves.Animator.Play(Watching[Number / 2 % Watching.Length], atOnce: true);
        view.Skin.Object.Add<Onlooker>(gaze => (gaze.Owner, gaze.Find) = (view.Skin, FindCar));
    }

    /// <summary>The nearest car that he can turn his head to.</summary>
    private Transform? FindCar()
    {
        Transform? nearest = null;
        var least = Sight;
        foreach (var car in GameManager.Instance?.currentGameMode.listOfCars ?? [])
        {
            if (car.IsDestroyed || Transform.PointToLocal(car.Transform.Position) is not { Z: > 0 } place || place.Length() >= least) continue;
            (nearest, least) = (car.Transform, place.Length());
        }
        return nearest;
    }

    private IEnumerator Dance(CharacterAnimationController moves)
    {
        var dances = OrvoDatabase.Instance.GetCharacterAnimationInGroups(OrvoDatabase.AnimationType.Outdoor, CharacterAnimationGroup.Dance).Count;
        for (var next = Number; ; next++)
        {
            moves.PlayAnimation(CharacterAnimationGroup.Dance, next % dances);
            do yield return null;
            while (moves.IsCustomActive);
        }
    }
}
