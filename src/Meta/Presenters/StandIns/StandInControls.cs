namespace Pexa.Meta.Presenters.StandIns;

public abstract class StandInDialogControl<TData, TAnswer> : StaticDialogControl<TData>
    where TData : StandInDialogData<TAnswer>
    where TAnswer : struct
{
    protected IDisposable AnswerOnClick(Button button, TAnswer answer) => button.Clicked.Subscribe(_ => Give(answer));

    protected void Give(TAnswer answer)
    {
        DialogModel.Answer = answer;
        CloseOnButtonClick();
    }
}

/// <summary>The test store's till, where the player chooses how the payment goes.</summary>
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
        Product.SetBinding(LabelModel.Alias($"test_store_{DialogModel.Product.Id}"));
        Price.SetBinding(LabelModel.Literal(DialogModel.Product.PriceText));
        modelBindings.Add(AnswerOnClick(Pay, TestStoreAnswer.Pay));
        modelBindings.Add(AnswerOnClick(Decline, TestStoreAnswer.Decline));
        modelBindings.Add(AnswerOnClick(Defer, TestStoreAnswer.Defer));
    }
}
