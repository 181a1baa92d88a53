namespace Pexa.Meta.Presenters.Helpers;

public static class BindingHelper
{
    /// <summary>
    /// Sets the gradient of an effect; without one the effect is disabled. If the gradient has no alpha keys, the
    /// effect keeps those that it has.
    /// </summary>
    public static void BindGradient(GradientEffect gradient, Models.Profile.Gradient? gradientData)
    {
        gradient.Enabled = gradientData != null;
        if (gradientData == null)
            return;
        gradient.SetGradient(gradientData);
        if (gradientData.AlphaKeys.Length > 0)
            gradient.Gradient = gradient.Gradient with { Alphas = gradientData.AlphaKeys };
    }

    /// <summary>
    /// Binds models to views in their order. Surplus views get an empty model, and surplus models aren't shown.
    /// </summary>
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
