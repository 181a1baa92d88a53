namespace Pexa.Meta.PresentationModels;

/// <summary>A row of buttons.</summary>
public interface IPoolableButtonsPresentationModel
{
    IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }

    /// <summary>Emits when any of the buttons is clicked. Earlier subscribers of the button itself come first, so a
    /// dialog does its work before it closes.</summary>
    IObservable<Unit> OnClickAsObservable { get; }
}

/// <summary>Tells each button its position in the row, and disposes the buttons with itself.</summary>
public sealed class PoolableButtonsPresentationModel : IPoolableButtonsPresentationModel, IDisposable
{
    readonly CompositeDisposable _compositeDisposable = [];

    public PoolableButtonsPresentationModel(params ICompleteButtonPresentationModel[] buttonModels)
    {
        ButtonModels = buttonModels;
        foreach (var (index, button) in buttonModels.Index())
        {
            button.SetPosition(
                index == 0 ? ButtonPosition.Left
                : index == buttonModels.Length - 1 ? ButtonPosition.Right
                : ButtonPosition.Middle
            );
            _compositeDisposable.Add(button);
        }
    }

    public IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }
    public IObservable<Unit> OnClickAsObservable => ButtonModels.Select(button => button.OnClick).Merge();

    public void Dispose() => _compositeDisposable.Dispose();
}
