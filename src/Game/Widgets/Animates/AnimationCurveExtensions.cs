namespace Orvo.Game.Widgets.Animates;

public static class AnimationCurveExtensions
{
    /// <summary>The curve run backwards and upside down: what rose fast at first now rises fast at last.</summary>
    public static Curve Inverse(this Curve curve) => new(curve.Keys.Select(key =>
        new CurveKey(curve.Length - key.Time, 1 - key.Value, key.Out, key.In, key.OutWeight, key.InWeight)));
}
