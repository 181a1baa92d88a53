namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Base of long tracks of milestones. A button at each edge leads to a milestone that is out of sight.
/// </summary>
public abstract class CommonRoadmapControl<T, TButtonModel, TButtonControl> : BaseRecycleCollectionControl<T>
    where T : IPoolablePresentationModel
    where TButtonModel : class, IRoadmapNavigationButtonPresentationModel
    where TButtonControl : SceneBehaviour, IBindable<TButtonModel>
{
    public TButtonControl LeftNavigation { get; set; } = null!;
    public TButtonControl RightNavigation { get; set; } = null!;

    /// <summary>Point of the viewport, from 0 to 1, to which a jump moves its cell.</summary>
    public float ScrollerOffset { get; set; } = 0.7f;

    /// <summary>Point of the cell, from 0 to 1, that a jump moves there.</summary>
    public float JumpCellOffset { get; set; } = 1;

    protected IObservable<Unit> OnScrollUpdate => List.Scrolled;

    /// <summary>Publishes the model of the left button; null hides the button.</summary>
    protected abstract IObservable<TButtonModel?> GetLeftNavigationButtonObservable();

    /// <summary>Publishes the model of the right button; null hides the button.</summary>
    protected abstract IObservable<TButtonModel?> GetRightNavigationButtonObservable();

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(GetLeftNavigationButtonObservable().Subscribe(model => Show(LeftNavigation, model)));
        modelBindings.Add(GetRightNavigationButtonObservable().Subscribe(model => Show(RightNavigation, model)));
    }

    protected bool IsElementBehindLeftSide(int index) =>
        HasIndex(index) && List.PositionOf(index, after: true) < List.ScrollPosition;

    protected bool IsElementBehindRightSide(int index) =>
        HasIndex(index) && List.PositionOf(index) > List.ScrollPosition + List.ViewportLength;

    protected virtual void JumpToCurrent()
    {
        if (Count() > 0)
            JumpToIndex(Model.GetCurrentItemIndex());
    }

    protected void JumpToIndex(int index, Action? onCompleted = null) =>
        JumpToIndex(index, JumpCellOffset, onCompleted);

    protected void JumpToIndex(int index, float cellOffset, Action? onCompleted = null)
    {
        if (Count() == 0)
            return;
        List.Jump(Math.Clamp(index, 0, Count() - 1), ScrollerOffset, cellOffset, onDone: onCompleted);
    }

    static void Show(TButtonControl button, TButtonModel? model)
    {
        button.SetBinding(model);
        button.Object.Active = model != null;
    }

    bool HasIndex(int index) => index >= 0 && index < Count();
}

/// <summary>Base of tracks that open at the player's milestone. Both buttons lead back to it.</summary>
public abstract class SingleFocusItemRoadmapControl<T, TButtonModel, TButtonControl>
    : CommonRoadmapControl<T, TButtonModel, TButtonControl>
    where T : IPoolablePresentationModel
    where TButtonModel : class, IRoadmapNavigationButtonPresentationModel
    where TButtonControl : SceneBehaviour, IBindable<TButtonModel>
{
    TButtonModel ButtonModel => field ??= CreateNavigationButtonModel();

    protected abstract TButtonModel CreateNavigationButtonModel();

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        JumpToCurrent();
        modelBindings.Add(ButtonModel.OnClick.Subscribe(_ => JumpToCurrent()));
    }

    protected override IObservable<TButtonModel?> GetLeftNavigationButtonObservable() =>
        ShownWhile(IsElementBehindLeftSide);

    protected override IObservable<TButtonModel?> GetRightNavigationButtonObservable() =>
        ShownWhile(IsElementBehindRightSide);

    IObservable<TButtonModel?> ShownWhile(Func<int, bool> isHidden) =>
        OnScrollUpdate
            .NowAndOnEach(() => isHidden(Model.GetCurrentItemIndex()) ? ButtonModel : null)
            .DistinctUntilChanged();
}

/// <summary>
/// Base of tracks with several milestones of interest. Each button leads to the nearest one that is hidden on its
/// side.
/// </summary>
public abstract class MultipleFocusItemRoadmapControl<T, TButtonModel, TButtonControl>
    : CommonRoadmapControl<T, TButtonModel, TButtonControl>
    where T : IPoolablePresentationModel
    where TButtonModel : class, IRoadmapNavigationButtonPresentationModel
    where TButtonControl : SceneBehaviour, IBindable<TButtonModel>
{
    readonly Dictionary<int, TButtonModel?> _buttonModels = [];

    protected abstract ReadOnlySpan<int> GetFocusItemsIndicesSorted();
    protected abstract TButtonModel? CreateNavigationButtonForIndex(int index);

    /// <summary>Raised when the buttons may have changed although nothing was scrolled.</summary>
    protected virtual IObservable<Unit> NavigationButtonUpdateObservable() => Observable.Never<Unit>();

    protected virtual bool ShouldIgnoreNavigationIndex(int index) => false;

    protected virtual void NavigationButtonClick(int index) => JumpToIndex(index);

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Another track has other rewards at the same indices.
        _buttonModels.Clear();
        foreach (var index in GetFocusItemsIndicesSorted())
        {
            var button = _buttonModels[index] = CreateNavigationButtonForIndex(index);
            if (button != null)
                modelBindings.Add(button.OnClick.Subscribe(_ => NavigationButtonClick(index)));
        }
        base.OnModelUpdate(modelBindings);
    }

    protected override IObservable<TButtonModel?> GetLeftNavigationButtonObservable() => Following(NearestOnTheLeft);

    protected override IObservable<TButtonModel?> GetRightNavigationButtonObservable() => Following(NearestOnTheRight);

    IObservable<TButtonModel?> Following(Func<TButtonModel?> choice) =>
        OnScrollUpdate.Merge(NavigationButtonUpdateObservable()).NowAndOnEach(choice).DistinctUntilChanged();

    TButtonModel? NearestOnTheLeft()
    {
        var indices = GetFocusItemsIndicesSorted();
        for (var i = indices.Length - 1; i >= 0; i--)
            if (IsElementBehindLeftSide(indices[i]) && !ShouldIgnoreNavigationIndex(indices[i]))
                return _buttonModels[indices[i]];
        return null;
    }

    TButtonModel? NearestOnTheRight()
    {
        foreach (var index in GetFocusItemsIndicesSorted())
            if (IsElementBehindRightSide(index) && !ShouldIgnoreNavigationIndex(index))
                return _buttonModels[index];
        return null;
    }
}
