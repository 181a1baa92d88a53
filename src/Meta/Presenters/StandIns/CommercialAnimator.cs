/*
 * Builds one sequence of tweens, to which Play adds the question, Hit the impact and Sell the
 * pitch. Append starts a step when everything before it is over, and Join runs a tween beside the
 * step last appended, so the order of calls is the timing.
 */
namespace Pexa.Meta.Presenters.StandIns;

/// <summary>
/// Plays a commercial in three steps: a hero has a problem, the product hits them, and the seller is delighted. The
/// template contains the first picture, and sets how the customer ends up.
/// </summary>
public sealed class CommercialAnimator : TweenAnimator
{
    public RectTransform Customer { get; set; } = null!;
    public RectTransform Question { get; set; } = null!;
    public RectTransform Product { get; set; } = null!;
    public RectTransform Impact { get; set; } = null!;
    public RectTransform Seller { get; set; } = null!;
    public RectTransform Pitch { get; set; } = null!;
    public Vector2 HitPosition { get; set; }
    public Vector2 ProductRest { get; set; }
    public Vector2 CustomerScale { get; set; } = Vector2.One;
    public float CustomerAngle { get; set; }

    public void Play()
    {
        Object.Active = true;
        // These three grow from their present scale, so they must be at zero before the sequence
        // starts.
        Question.Scale = Impact.Scale = Pitch.Scale = Vector3.Zero;
        // The bare number is a pause: 0.2 s of growing and 0.6 s of waiting, so Hit begins at 0.8
        // s.
        var sequence = InitSequence().Append(Question.ScaleTo(1, 0.2f).Eased(Ease.OutBack)).Append(0.6f);
        Hit(sequence);
        Sell(sequence);
    }

    /// <summary>
    /// Takes 0.4 s: 0.15 s of flight, then the joined tweens, of which the longest lasts 0.25 s.
    /// </summary>
    void Hit(Sequence sequence) =>
        sequence
            .Append(Product.MoveTo(HitPosition, 0.15f).Eased(Ease.InQuad))
            .Join(Product.TurnTo(new(0, 0, 40), 0.15f))
            .Append(Impact.ScaleTo(1, 0.2f).Eased(Ease.OutBack))
            .Join(Customer.ScaleTo(new Vector3(CustomerScale, 1), 0.25f).Eased(Ease.OutBack))
            .Join(Customer.TurnTo(new(0, 0, CustomerAngle), 0.25f).Eased(Ease.OutBack))
            .Join(Question.ScaleTo(0, 0.1f));

    void Sell(Sequence sequence) =>
        sequence
            .Append(Pitch.ScaleTo(1, 0.25f).Eased(Ease.OutBack))
            .Join(Seller.MoveYTo(-56, 0.25f).Eased(Ease.OutBack))
            .Join(Product.MoveTo(ProductRest, 0.3f).Eased(Ease.OutBack))
            .Join(Product.TurnTo(new(0, 0, -8), 0.3f))
            .Append(0.4f)
            .Append(Impact.ScaleTo(0.7f, 0.3f));
}
