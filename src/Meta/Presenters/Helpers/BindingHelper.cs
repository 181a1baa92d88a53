namespace Pexa.Meta.Presenters.Helpers;

public static class BindingHelper
{
    /// <summary>No data switches the effect off; data without alpha keys leaves it those that it has.</summary>
    public static void BindGradient(GradientEffect gradient, Models.Profile.Gradient? gradientData)
    {
        gradient.Enabled = gradientData != null;
        if (gradientData == null)
            return;
        gradient.SetGradient(gradientData);
        if (gradientData.AlphaKeys.Length > 0)
            gradient.Gradient = gradient.Gradient with { Alphas = gradientData.AlphaKeys };
    }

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
