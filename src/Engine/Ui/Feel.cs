namespace Orvo.Engine.Ui;

/// <summary>How a press on a control feels. The game plays a sound for each.</summary>
public enum Feel { Click, Choose, Step, Back }

/// <summary>Controls on this object and below it make no sound.</summary>
public sealed class Hush : Component;
