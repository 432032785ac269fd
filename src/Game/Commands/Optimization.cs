/*
 * Swaps the car's own look for one of five simpler ones: Make builds a state for each of Look1 to
 * Look5, NextStateIndex asks for the one after the current, and each state hides the car's
 * renderers on entry and shows them again on exit.
 */
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>Draws the car as something simpler, in five ways one after the other.</summary>
public sealed class Optimization() : CommandWithStates(AprilCommandType.Optimization)
{
    private const int Looks = 5;

    protected override int NextStateIndex => CurrentStateIndex + 1;

    protected override CommandState[] Make(LerpCar car, LerpCharacter character) =>
        [.. Enumerable.Range(1, Looks).Select(look => new CarVisualsReplacer(car, $"Look{look}"))];

    public override void OnOtherCommandExecuted(Command command)
    {
        if (command is DogMode) Reset();
    }

    private sealed class CarVisualsReplacer(LerpCar car, string look) : CommandState(car)
    {
        private SceneObject? visual;

        public override void OnEnter()
        {
            Car.Skin.DisableAllRenderers();
            visual = new SceneObject(look, Car.Object);
            PartyLooks.Put(visual, look);
        }

        public override void OnExit()
        {
            // The visual hangs on the car and may be gone with it, so both are checked before use.
            if (visual.Alive() is { } gone) gone.Destroy();
            if (!Car.IsDestroyed) Car.Skin.EnableAllRenderers();
        }
    }
}
