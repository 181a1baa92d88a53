namespace Kestro.UI.Base;

public static class QuorlRectTransformUtility
{
    /// <summary>Returns the rectangle on the screen, in pixels from the lower left corner.</summary>
    public static Rect RectTransformToScreenSpace(RectTransform rectTransform, Canvas? canvas = null)
    {
        canvas = canvas?.Root ?? rectTransform.Canvas!;
        var first = canvas.ToScreen(Vector2.Transform(rectTransform.Rect.Min, rectTransform.Matrix));
        var second = canvas.ToScreen(Vector2.Transform(rectTransform.Rect.Max, rectTransform.Matrix));
        return Rect.Between(Vector2.Min(first, second), Vector2.Max(first, second));
    }

    /// <summary>Returns the rectangle on the screen, in pixels from the upper left corner.</summary>
    public static Rect RectTransformToRect(RectTransform transform)
    {
        var rect = RectTransformToScreenSpace(transform);
        return rect with { Min = new Vector2(rect.Min.X, transform.Canvas!.ScreenSize.Y - rect.Max.Y) };
    }
}
