using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People;

/// <summary>Somebody who has come without a car: one dance follows another.</summary>
internal sealed class PartyGuest : Component
{
    /// <summary>Each has looks of his own, and his own first dance.</summary>
    public int Number { get; set; }

    protected override void OnStart() => Arrive().ByItself();

    private async Task Arrive()
    {
        var view = Object.Add<CharacterView>();
        await view.Spawn(BotDriver.LookOf(Number));
        if (!IsDestroyed) StartRoutine(Dance(view.Skin!.Object.Get<CharacterAnimationController>()!));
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
