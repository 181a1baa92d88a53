/*
 * Sets two-stop gradients, with alpha1 at the bottom colour and alpha2 at the top one, and
 * reapplies effects that are running.
 */
namespace Kestro.UI;

public static class GradientEffectExtensions
{
    public static void SetGradientEffect(
        this GradientEffect effect,
        Color top,
        Color bottom,
        float alpha1,
        float alpha2
    ) => effect.Gradient = new Gradient([new(bottom, 0), new(top, 1)], [new(alpha1, 0), new(alpha2, 1)]);

    public static void UpdateGradient(this GradientEffect effect)
    {
        if (effect.IsRunning)
            effect.Apply();
    }
}
