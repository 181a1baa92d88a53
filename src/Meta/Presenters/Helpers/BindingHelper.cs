namespace Pexa.Meta.Presenters.Helpers;

public static class BindingHelper
{
    /// <summary>Views that are left over get the empty model; models that are left over are not shown.</summary>
    public static void BindArray<TModel>(
        IEnumerable<TModel> models,
        IEnumerable<BaseControl<TModel>> controls,
        bool setActive
    )
    {
        using var next = models.GetEnumerator();
        foreach (var control in controls)
        {
            var model = next.MoveNext() ? next.Current : default;
            if (setActive)
                control.SetBindingAndSetActive(model);
            else
                control.SetBinding(model);
        }
    }
}
