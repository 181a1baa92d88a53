namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Scales a list within its own rectangle, so that a row of cards fills the width on every screen.</summary>
public sealed class CardRowFitter : SceneBehaviour, IRectListener
{
    int _cardsInRow = 1;

    public RecyclingList List { get; set; } = null!;
    public float CardWidth { get; set; } = 136;
    public float Gap { get; set; } = 16;

    public void Fit(int cardsInRow)
    {
        _cardsInRow = cardsInRow;
        OnRectChanged();
    }

    public void OnRectChanged()
    {
        var size = Object.Get<RectTransform>()!.Size;
        if (size.X <= 0)
            return;
        var row = _cardsInRow * (CardWidth + Gap) - Gap + List.Padding.X + List.Padding.Z;
        var scale = size.X / row;
        var list = List.Object.Get<RectTransform>()!;
        list.Scale = new Vector3(scale);
        list.SizeDelta = size / scale;
    }
}
