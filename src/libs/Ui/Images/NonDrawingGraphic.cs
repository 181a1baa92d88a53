namespace Kestro.UI;

/// <summary>Shows nothing, but pointers find it.</summary>
public sealed class NonDrawingGraphic : Graphic
{
    protected override void Fill(FlatMesh mesh, Rect rect) { }
}
