namespace Pexa.Meta.Presenters.Cards;

/// <summary>
/// Has a state for each <see cref="CardSizeType"/>. Cards are laid out at a width of 200 and scaled down as a whole.
/// </summary>
public sealed class CardSizeStates : StatesComponent
{
    const float Small = 0.68f;
    static readonly Vector2 Tall = new(200, 264),
        Square = new(200, 200);

    public RectTransform Body { get; set; } = null!;

    /// <summary>Details that are too fine for small cards, and hidden on them.</summary>
    public SceneObject[] Details { get; set; } = [];

    public override IEnumerable<string> Names => Enum.GetNames<CardSizeType>();

    public override bool Apply(string stateName)
    {
        if (!Enum.TryParse<CardSizeType>(stateName, out var size))
            return false;

        var scale = size == CardSizeType.Default ? 1 : Small;
        Body.SizeDelta = size == CardSizeType.Square ? Square : Tall;
        Body.Scale = new Vector3(scale, scale, 1);
        Body.Object.Parent!.Get<RectTransform>()!.SizeDelta = Vector2.Round(Body.SizeDelta * scale);
        foreach (var detail in Details)
            detail.Active = size == CardSizeType.Default;
        return true;
    }
}
