using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>The dot at the corner of a button or tab that leads to something new.</summary>
public static class NewMark
{
    public static Image Make() => Kit.Shape(Theme.Accent, 9, "new").Size(18, 18).Pin(Place.TopRight, -2, -2).Hidden();

    /// <summary>Shows or hides the marks of a group's choices. Each choice holds its mark as its last child.</summary>
    /// <param name="areNew">For the last choices of the group, in their order; those before them have no marks.</param>
    public static void Show(ToggleGroup choices, IReadOnlyCollection<bool> areNew)
    {
        foreach (var (choice, isNew) in choices.Transform.Children.TakeLast(areNew.Count).Zip(areNew)) choice.Children[^1].Object.Active = isNew;
    }
}
