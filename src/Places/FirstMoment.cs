namespace Orvo.Places;

/// <summary>Does something as soon as its scene is on show: bring a car, hand the wheel to the player.</summary>
internal sealed class FirstMoment : Component
{
    private Action? task;

    public static void Do(Action task) => new SceneObject("First moment").Add<FirstMoment>(moment => moment.task = task);

    protected override void OnStart() => task!();
}
