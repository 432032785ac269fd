using Orvo.Engine.Ui;
using Orvo.Game.Shell;

namespace Orvo.Places;

/// <summary>Between two scenes.</summary>
[Scene("LoadingScreen", Furniture.None)]
public static class LoadingScreen
{
    /// <summary>The screen's place in the order: it stays in front of the next scene's screens for a moment.</summary>
    private const int OverScreens = 40;

    public static void Build()
    {
        new SceneObject("Camera").Add<Camera>(static camera => (camera.Clear, camera.Mask) = (ClearMode.Color, 0));
        new SceneObject("Housekeeping").Add<Housekeeping>();
        Canvas.Create("Loading", OverScreens).Holds(SceneLoader.MakeLoadingScreen(AlternativeLoadingTester.Choose()));
    }
}
