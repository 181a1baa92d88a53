namespace Pexa.Meta.Presenters.Common;

/// <summary>Base of short lists, which have a pooled view for every item.</summary>
public abstract class CommonCollectionControlBase<TControlModel, TItem> : BaseControl<TControlModel>
    where TControlModel : ICommonCollectionControlModel<TItem>
    where TItem : IPoolablePresentationModel
{
    /// <summary>Parent of the items; this object unless there is an object named ItemsRoot.</summary>
    public SceneObject? ItemsRoot { get; set; }

    /// <summary>Whether the list that contains this one is told each time this one has been filled.</summary>
    public bool NotifyAboutTransformChanges { get; set; }
    public bool ReleaseOnDisable { get; set; } = true;
    public IReadOnlyList<PoolableBaseControl> Items => Controls;
    protected List<PoolableBaseControl> Controls { get; } = [];
    protected IPoolableControlsFactory ComponentsFactory { get; private set; } = null!;
    protected SceneObject Holder => ItemsRoot ?? Object;

    public void SetDependency(IPoolableControlsFactory factory) => ComponentsFactory = factory;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        ReleaseControls();
        CreateControls(modelBindings);
        LayoutPass.Rebuild(Object.GetOrAdd<RectTransform>());
        if (NotifyAboutTransformChanges)
            OnChildTransformsWasUpdated.Raise();
        modelBindings.Add(Model.OnItemsUpdate.Subscribe(_ => Rebind()));
    }

    protected virtual void CreateControls(CompositeDisposable modelBindings)
    {
        foreach (var item in Model.Items)
            modelBindings.Add(
                CreateControl(item).OnChildTransformsWasUpdated.Subscribe(OnChildTransformsWasUpdated.Raise)
            );
    }

    protected virtual PoolableBaseControl CreateControl(TItem controlModel) => CreateControl(Holder, controlModel);

    protected PoolableBaseControl CreateControl(SceneObject container, TItem controlModel)
    {
        var control = ComponentsFactory.Create(controlModel, container);
        Controls.Add(control);
        return control;
    }

    /// <summary>
    /// Returns the views to their pools, except those that were moved elsewhere: they no longer belong to this list.
    /// </summary>
    protected virtual void ReleaseControls() => ReleaseControlsIn(Holder);

    protected void ReleaseControlsIn(params ReadOnlySpan<SceneObject> containers)
    {
        foreach (var control in Controls)
        foreach (var container in containers)
            if (control.Object.Parent == container)
                control.Release();
        Controls.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (ReleaseOnDisable)
            ReleaseControls();
    }

    protected override void OnDestroyed()
    {
        ReleaseControls();
        base.OnDestroyed();
    }

    void Rebind()
    {
        if (Model.Items.Count != Controls.Count)
        {
            Log.Error("Attempt to update collection with different number of elements", this);
            return;
        }
        for (var i = 0; i < Controls.Count; i++)
            Controls[i].SetBinding(Model.Items[i]);
    }
}

public class CommonCollectionControl
    : CommonCollectionControlBase<
        ICommonCollectionControlModel<IPoolablePresentationModel>,
        IPoolablePresentationModel
    >;
