/*
 * Reports nothing found, as false or null, whatever text is passed.
 */
namespace Orvo.Engine.Ui;

public static partial class Eyes
{
    private static bool SeeText(string text) => false;

    private static Vector2? FindWidget(string textOrName) => null;
}
