namespace Kestro.UI;

/// <summary>A graphic that draws nothing but can be hit by pointers.</summary>
public sealed class NonDrawingGraphic : Graphic
{
    protected override void Fill(FlatMesh mesh, Rect rect) { }
}
