namespace Pexa.Meta.Presenters.StandIns;

public abstract class StandInDialogControl<TData, TAnswer> : StaticDialogControl<TData>
    where TData : StandInDialogData<TAnswer>
    where TAnswer : struct
{
    /// <summary>
    /// Set by every call of CloseOnButtonClick, not just by Give, so an answer that comes after a
    /// close without one is dropped too.
    /// </summary>
    bool _isAnswered;

    public override void CloseOnButtonClick()
    {
        _isAnswered = true;
        base.CloseOnButtonClick();
    }

    /// <summary>
    /// The caller owns the returned subscription and must add it to its model bindings, or the
    /// button would go on answering after the binding ends.
    /// </summary>
    protected IDisposable AnswerOnClick(Button button, TAnswer answer) => button.Clicked.Subscribe(_ => Give(answer));

    /// <summary>
    /// Answers the dialog and closes it. Only the first answer counts, since a key may still be pressed while the
    /// dialog closes.
    /// </summary>
    protected void Give(TAnswer answer)
    {
        if (_isAnswered)
            return;
        // Stored before the close begins, so the answer is already in the model when closing code
        // runs.
        DialogModel.Answer = answer;
        CloseOnButtonClick();
    }
}

/// <summary>The payment dialog of the test store, in which the player chooses how the payment goes.</summary>
public sealed class TestStoreSheetControl : StandInDialogControl<TestStoreSheetData, TestStoreAnswer>
{
    public LabelControl Product { get; set; } = null!;
    public LabelControl Price { get; set; } = null!;
    public Button Pay { get; set; } = null!;
    public Button Decline { get; set; } = null!;
    public Button Defer { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        // The text's key is made from the product's id: an id of "gems" gives "test_store_gems".
        Product.SetBinding(LabelModel.Alias($"test_store_{DialogModel.Product.Id}"));
        Price.SetBinding(LabelModel.Literal(DialogModel.Product.PriceText));
        modelBindings.Add(AnswerOnClick(Pay, TestStoreAnswer.Pay));
        modelBindings.Add(AnswerOnClick(Decline, TestStoreAnswer.Decline));
        modelBindings.Add(AnswerOnClick(Defer, TestStoreAnswer.Defer));
    }
}

public sealed class TestConsentFormControl : StandInDialogControl<TestConsentFormData, bool>
{
    public Button Yes { get; set; } = null!;
    public Button No { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(AnswerOnClick(Yes, true));
        modelBindings.Add(AnswerOnClick(No, false));
    }
}

public sealed class TestHelpCentreControl : StandInDialogControl<TestHelpCentreData, bool>
{
    public LabelControl User { get; set; } = null!;
    public Button Write { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        User.SetBinding(LabelModel.Alias("test_help_user", DialogModel.UserId));
        modelBindings.Add(AnswerOnClick(Write, true));
    }
}

/// <summary>Plays one commercial, and closes by itself.</summary>
public sealed class TestAdControl : StandInDialogControl<TestAdData, bool>
{
    public List<CommercialAnimator> Commercials { get; set; } = [];
    public LabelControl Audience { get; set; } = null!;
    public Slider Progress { get; set; } = null!;
    public Button Skip { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Audience.SetBinding(LabelModel.Alias(DialogModel.IsPersonal ? "test_ad_personal" : "test_ad_random"));
        // The remainder plays the commercials in turn: with three of them, numbers 2, 3 and 4 play
        // the entries 2, 0 and 1. The list must not be empty and the number not negative, or this
        // throws.
        Commercials[DialogModel.Number % Commercials.Count].Play();

        // The progress bar is the clock itself. When it is full the answer is true, while Skip
        // answers false.
        var clock = Progress.ValueTo(1, TestAdData.Seconds).Eased(Ease.Linear).OnComplete(() => Give(true));
        // Stops the clock with the binding, so that it cannot answer for a dialog that has gone.
        modelBindings.Add(Disposable.Create(() => clock.Kill()));
        modelBindings.Add(AnswerOnClick(Skip, false));
    }
}
