namespace Orvo.Game.Car.Looks;

/// <summary>Shows one cell of an atlas of square pictures on a part.</summary>
public class TexturedPart : Component
{
    private const string Picture = "_MainTex";

    /// <summary>Cells count from the last one backwards. Nothing in the game sets it.</summary>
    public bool _isRevers;

    /// <summary>The way from one cell to the next, in both directions, in atlases. As the atlas repeats, only the part after the point counts.</summary>
    public float _offset = 1.143f;
    public int _columnCount = 7;
    public Material? _material;
    public SkinnedRenderer[] _meshRenderers = [];

    private Vector2 _cached;

    public void UpdateTexture(int index)
    {
        if (_meshRenderers.Length == 0) return;
        var cell = _isRevers ? _columnCount * _columnCount - 1 - index : index;
        _cached = new Vector2(-_offset * (cell % _columnCount), _offset * (cell / _columnCount));
        foreach (var renderer in _meshRenderers) renderer.OwnMaterial().SetOffset(Picture, _cached);
    }

    protected override void OnWake()
    {
        foreach (var renderer in _meshRenderers)
        {
            renderer.Material = _material;
            renderer.OwnMaterial().SetOffset(Picture, _cached);
        }
    }
}
