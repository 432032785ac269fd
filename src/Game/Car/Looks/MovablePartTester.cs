namespace Orvo.Game.Car.Looks;

/// <summary>Opens and closes several parts at once, for a button.</summary>
public class MovablePartTester : Component
{
    public List<MovablePart> _movableParts = [];

    public void Open()
    {
        foreach (var part in _movableParts) part.Open();
    }

    public void Close()
    {
        foreach (var part in _movableParts) part.Close();
    }
}
