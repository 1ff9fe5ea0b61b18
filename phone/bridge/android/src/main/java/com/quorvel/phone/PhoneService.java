package com.quorvel.phone;

import android.app.Activity;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;

/**
 * What wraps a vendor's package. It is made by the name of its class, which the school's settings give, so the class
 * has a constructor without parameters. Everything is called on the main thread.
 */
public interface PhoneService {
    /** Comes once, before the first call. */
    void start(Activity activity, JSObject settings);

    void call(String method, JSArray args, Answer answer);

    /** May be given from any thread. Only the first answer counts: vendors' packages tend to report twice. */
    interface Answer {
        /** {@code value} is text, a number, a truth value, or a list or map of these. */
        void done(Object value);

        /** The user has turned away. */
        void cancelled();

        /** A payment is still being processed, or nobody knows how it ended. It isn't sold again meanwhile. */
        void unsure();

        /** The student reads the message. */
        void failed(String message);
    }
}
