namespace Orvo.Engine.Ui;

/// <summary>Tells what fingers and mouse do on its object and below, for things that are not controls: a stage, a stick, a chart.</summary>
public sealed class Touchable : Component, IPressable, IDraggable, IHoverable, IDropTarget
{
    public Signal<Pointer> Pressed { get; } = new();
    public Signal<Pointer> Released { get; } = new();
    public Signal<Pointer> Clicked { get; } = new();
    public Signal<Pointer> DragBegan { get; } = new();
    public Signal<Pointer> Dragged { get; } = new();
    public Signal<Pointer> DragEnded { get; } = new();
    public Signal<Pointer> Entered { get; } = new();
    public Signal<Pointer> Left { get; } = new();

    /// <summary>Something was dragged here and let go.</summary>
    public Signal<Pointer> Dropped { get; } = new();

    void IPressable.Press(Pointer pointer) => Pressed.Raise(pointer);
    void IPressable.Release(Pointer pointer) => Released.Raise(pointer);
    void IPressable.Click(Pointer pointer) => Clicked.Raise(pointer);

    // Without a listener the drag is left to a parent, such as a list.
    bool IDraggable.Wants(Pointer pointer, Vector2 way) => DragBegan.IsHeard || Dragged.IsHeard || DragEnded.IsHeard;
    void IDraggable.BeginDrag(Pointer pointer) => DragBegan.Raise(pointer);
    void IDraggable.Drag(Pointer pointer) => Dragged.Raise(pointer);
    void IDraggable.EndDrag(Pointer pointer) => DragEnded.Raise(pointer);

    void IHoverable.Enter(Pointer pointer) => Entered.Raise(pointer);
    void IHoverable.Leave(Pointer pointer) => Left.Raise(pointer);
    void IDropTarget.Drop(Pointer pointer) => Dropped.Raise(pointer);
}
