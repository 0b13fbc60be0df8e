using R3;

namespace Tilewake.Foundation;

/// <summary>Not in use.</summary>
public static class ObservableSingleExtensions
{
    /// <summary>The first value, then the end; a stream that fails or ends without a value ends here too.</summary>
    public static Observable<T> ToSingle<T>(this Observable<T> source) => source.OnErrorResumeAsFailure().Take(1);
}
